// Values and switches that many parts of the game share.
#pragma once

#include <string>
#include <string_view>

#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_BalloonIconType.h"

struct Constants {
    // The folders of the built-in templates.
    static constexpr std::string_view TEMPLATE_ROOT = "Prefabs/";
    static constexpr std::string_view TEMPLATE_CHARACTER = "Prefabs/Character/";
    static constexpr std::string_view TEMPLATE_NPC = "Prefabs/NPC/";

    // Outdoor areas and rooms: tile size in world units, and draw order.
    static constexpr float TILE_SIZE_X = 0.73f, TILE_SIZE_Y = 0.73f;
    static constexpr int FIELD_DEPTH_START = -32700;
    static constexpr int ROOM_DEPTH_PRIORITY_GAP = 10;
    static constexpr int FIELD_OBJECT_SPRITE_DEPTH_GAP = 30;
    static constexpr int FURNITURE_ONDRAG_DEPTH = 21000;
    static constexpr float FURNITURE_ONEDIT_Z = -15;
    static constexpr float FIELD_OBJECT_Z_VALUE = 0;
    static constexpr float FIELD_OBJECT_LONG_TOUCH_DURATION = 1;  // seconds
    static inline bool UseSortingOrder = true;                    // set from the application's options
    static inline int FpsLow = 15, FpsHigh = 30;

    // Names of pictures and skins. The DEFAULT names are empty: a bare wall or floor has no picture.
    static constexpr std::string_view DEFAULT_ICON_WALL, DEFAULT_SKIN_WALL, DEFAULT_ICON_FLOOR, DEFAULT_SKIN_FLOOR;
    static constexpr std::string_view SKELETON_SKIN_DIR_LEFT = "_left", SKELETON_SKIN_DIR_RIGHT = "_right";
    static constexpr Ref_AnimationLists DONT_MOVE_ANIMATION = Ref_AnimationLists::stare01;

    // Characters.
    static constexpr int NPC_QUEST_AIGRPID = 9990;
    static constexpr int SUMMON_NPC_MAX_COUNT = 10;
    static constexpr Ref_BalloonIconType SUMMON_NPC_SPAWN = Ref_BalloonIconType::SUMMONNPC;
    static constexpr Ref_BalloonIconType SUMMON_NPC_DESPAWN = Ref_BalloonIconType::UNSUMMONNPC;

    // The tutorial: whether it runs, which gestures it locks, and which item or button the player must touch next.
    static constexpr int Farm_Id = 2100;  // the item that the player buys and places in the tutorial
    static inline bool IsStartTutorial = false;
    static inline bool TUTO_LOCK_CAMERADRAG = false, TUTO_LOCK_LONGTOUCH = false, TUTO_LOCK_UISCROLL = false;
    static inline int TUTO_TargetItemId = 0, TUTO_LongTouch_TargetItemId = 0;
    static inline std::string TUTO_Target_ButtonName;

    // Flags with which one feature informs another.
    static inline bool GetNewItem = false;  // a new item has entered the guide book
    static inline bool Success_Update_Collection_Achieve = false;
    static inline bool hasAchieveGSM = false;
    static inline bool BUY_SET_GOODS_TOTAL = false;
    static inline bool DAILYMISSON_ISUPDATED = false;

    static constexpr std::string_view DBC_DATE_FORMAT = "yyyy-MM-dd HH:mm:ss";  // for dates in tables (Korean time)

    // The player's files on the device.
    static constexpr std::string_view FILE_GAMEOPTION = "LocalGameOption.xml";
    static constexpr std::string_view FILE_INVITEINFO = "LocalInviteInfo.xml";
    static constexpr std::string_view FILE_MARKETKEYWORDINFO = "LocalMarketKeywordInfo.xml";
    static constexpr std::string_view FILE_REQUESTKEYWORDINFO = "LocalRequestKeywordInfo.xml";
    static constexpr std::string_view FILE_BOOKKEYWORDINFO = "LocalBookKeywordInfo.xml";
    static constexpr std::string_view FILE_SHOPTAGCHECKINFO = "LocalShopTagCheckInfo.xml";
    static constexpr std::string_view FILE_SHOPNPCLOCALINFO = "LocalShopNpcLocalInfo.xml";
    static constexpr std::string_view FILE_NGWORD = "NGwords.txt";
    static constexpr std::string_view FILE_APP_OPTION = "LocalAppOption.xml";
    static constexpr std::string_view FILE_LOCALNOTIFICATION = "LocalNotification.xml";
    static constexpr std::string_view FILE_ARTICLE_INFO = "LocalArticleInfo.xml";
    static constexpr std::string_view FOLDER_IMAGECASHING = "CashingImages";
    static constexpr std::string_view FILE_IMAGECASHING_LIST = "CashingImages/LocalImageCahsingInfo.xml";
};

// Times, counts, layers, depths, and the steps in which buildings and plants grow.
struct ConstValues {
    static constexpr int CURRENT_VERSION = 1;
    static constexpr float BUFF_EFFECT_TOGGLE_TIME = 0.5f, PRESS_EDIT_TIME = 1, UI_HIDE_TIME = 5;
    static constexpr int INVENTORY_COUNT = 64, BUFF_TYPE_COUNT = 5, REQUIRE_MATERIAL_COUNT = 3, EMPTY_FIELD_MAX = 9999;
    static constexpr int LAYER_INGAME = 8, LAYER_BUILD_OBJECT = 9, LAYER_OBJECT_BUILDER = 10, LAYER_FLAT = 11,
                         LAYER_TILE = 12;
    static constexpr int LAYER_TOUCH_UI = 20, LAYER_NO_TOUCH_UI = 21, LAYER_MODAL_UI = 22;
    static constexpr int DEPTH_GRID = 1, DEPTH_FLAT = 1, DEPTH_BUILD_OBJECT = 2, DEPTH_OBJECT_BUILDER = 100;
    static constexpr int CONSTRUCT_STEP_INDEX = 1, CROP_STEP_INDEX = 2, TREE_STEP_INDEX = 1;
    static constexpr float CONSTRUCT_TIME_STEP = 0.4f, CROP_TIME_STEP[] = {0.5f, 0.7f}, TREE_TIME_STEP = 0.7f;
};
