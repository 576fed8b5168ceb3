/*
 * Turns a room's number into its name by fixed tables, one for Squid Island and one for other
 * maps. The two share the bounds of the yard and hallway ranges, and both answer an unlisted
 * number with an empty text instead of failing.
 */
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>What the rooms of the deduction maps are called.</summary>
static class RoomNames
{
    /// <summary>
    /// The yard runs from 37 to 46 and the hallway from 47 to 52. kHallwayFirst ends the one range
    /// and starts the other, so changing it moves both, in both tables.
    /// </summary>
    const int kPrisonYardFirst = 37, kHallwayFirst = 47, kLast = 52;

    public static string Get(int roomId) => roomId switch
    {
        1 => GRAND_HALL,
        2 => DINING_HALL,
        3 => DRESSING_ROOM,
        4 or 19 => KITCHEN,
        5 => GARDEN,
        6 => GUEST_ROOM,
        7 => BALL_ROOM,
        8 => WRITING_ROOM,
        9 => LIBRARY,
        10 => BASEMENT,
        11 => BATHROOM,
        12 or 26 => STORAGE,
        13 => MASTER_BEDROOM,
        14 => GALLERY,
        15 => CANTEEN,
        16 => COMMON_ROOM,
        17 => HOLDING_CELL,
        18 => JAIL_CELL,
        20 => LAUNDRY,
        21 => MAIL_ROOM,
        22 => MUGSHOT_ROOM,
        23 => PRACTICE_ROOM,
        24 => SECURITY_ROOM,
        25 => SHOP,
        27 => VISITING_ROOM,
        28 => WARDEN_OFFICE,
        29 => WORKSHOP,
        30 => ARMOURY,
        31 => ISOLATION,
        32 => LEFT_WATCH_TOWER,
        33 => LOWER_LAUNDARY_HALLWAY,
        34 => RIGHT_WATCH_TOWER,
        35 => UPPER_LAUNDARY_HALLWAY,
        36 => WORK_CORRIDOR,
        >= kPrisonYardFirst and < kHallwayFirst => JAIL_GROUND_S,
        >= kHallwayFirst and <= kLast => HALLWAY,
        _ => "",
    };

    /// <summary>
    /// The same number is another room here, so the caller has to pick the table by map: 15 is
    /// HONEYCOMB_ZONE here but CANTEEN in Get. Numbers 1 to 14 have no name here.
    /// </summary>
    public static string GetOnSquidIsland(int roomId) => roomId switch
    {
        15 => HONEYCOMB_ZONE,
        16 or 31 => VIP_ZONE,
        17 => CENTRAL_HUB,
        18 => GUARD_QUATERS,
        19 => KITCHEN,
        20 => WASHROOM,
        21 => INCINERATOR,
        22 => MARBLE_ROOM_2,
        23 => VIEWING_OFFICE,
        24 or 27 => OPERATIONS_OFFICE,
        25 => MARBLE_ROOM_1,
        26 => DISCARD_ROOM,
        28 => FRONTMAN_S_OFFICE,
        29 => WORKSHOP,
        30 => ARCHIVES,
        32 => GLASS_BRIDGE_TOWER,
        33 => PINK_CORRIDOR,
        34 => TUG_OF_WAR_TOWER,
        35 => YELLOW_CORRIDOR,
        36 => WORK_CORRIDOR,
        >= kPrisonYardFirst and < kHallwayFirst => SQUAD_GROUND_S,
        >= kHallwayFirst and <= kLast => HALLWAY,
        _ => "",
    };
}
