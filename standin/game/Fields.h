// The fields of a player's home, for the rules that give one.
#pragma once

struct DBC_FieldList;
struct UserField;
struct UserFieldData;

// Adds an empty field, with the zones that are open from the start.
const UserField& AddField(UserFieldData& home, const DBC_FieldList& row);
