/*
 * Gives each fighter action its text code. All begin with "I-", and the room's own counterparts
 * differ only in that prefix: a shot goes out as "I-BF" and is AcsContract.BULLET_FIRE, "A-BF",
 * from the room.
 */
namespace Protocol.Rooms;

/// <summary>Actions that clients request or report for a fighter.</summary>
public static class ActionCommandTypes
{
    public const string EQUIP_POWER_UP = "I-EP";
    public const string ACTIVATE_POWER_UP = "I-AP";
    public const string OPEN_LOOT_BOX = "I-OLB";
    public const string THROW_GRENADE = "I-TG";
    public const string GRENADE_HIT = "I-GH";
    public const string REVIVE_PLAYER = "I-RP";
    public const string SWITCH_WEAPON = "I-SW";
    public const string BROWSE_HEROES = "I-BRH";
    public const string BULLET_FIRE = "I-BF";
    public const string BULLET_HIT = "I-BH";
    public const string MOLLY_HIT = "I-MH";
    public const string TORNADO_HIT = "I-TH";
}
