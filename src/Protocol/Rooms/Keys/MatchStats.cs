/*
 * Names each statistic by a short text key, and lists all the keys through reflection over the
 * constants themselves. A constant added here therefore shows up in All without a second list to
 * maintain.
 */
namespace Protocol.Rooms;

/// <summary>
/// Keys of the statistics that a room collects about each player in a match. Rewards and missions depend on them, and the player's client receives
/// them.
/// </summary>
public static class MatchStats
{
    public const string MODE = "mode";
    public const string MAP = "map";
    public const string IS_PUBLIC = "isPublic";
    public const string WON = "winr";
    public const string MVP = "mvp";
    public const string PLACE = "pos";
    public const string SQUAD_PLACE = "spos";
    public const string KILLS = "tk";
    /// <summary>
    /// The same text is Ids.TARGET_CURRENT_DIRECTION, so the key has this meaning only within match
    /// statistics.
    /// </summary>
    public const string DEATHS = "td";

    public const string ASSISTS = "as";
    public const string BEST_STREAK = "ks";
    public const string DAMAGE_DEALT = "dg";
    public const string DAMAGE_TAKEN = "dgin";
    public const string SHOTS = "bf";
    public const string HITS = "bh";
    public const string REVIVES = "rs";
    public const string TIMES_REVIVED = "rr";
    public const string LIVES_LEFT = "lives";
    public const string POWER_UPS_USED = "pu";
    public const string POWER_UPS_TAKEN = "pue";
    public const string BOXES_OPENED = "co";
    public const string PRIMARY_KILLS = "kppw";
    public const string SUPER_KILLS = "kpsw";
    public const string SUPER_CHARGED = "swc";
    public const string SUPER_USED = "swa";
    public const string REVENGES = "revg";
    public const string DOMINATIONS = "dom";

    public const string ROLE = "role";
    public const string TASKS = "tasks";
    public const string MENDED = "mended";
    public const string FREED = "freed";
    public const string WON_BY_SABOTAGE = "sbtwin";
    public const string WON_BY_FINDING = "found";
    public const string WON_BY_LOCKING_UP = "locked";
    public const string ROUNDS = "rounds";
    public const string SCORE = "score";

    /// <summary>
    /// GetFields returns the public fields, and GetRawConstantValue reads the text of each: MODE
    /// yields "mode". Each public field must therefore be a string constant; a static readonly one
    /// would make the enumeration throw. All is a property, so it does not list itself. Reflection
    /// promises no particular order.
    /// </summary>
    public static IEnumerable<string> All => typeof(MatchStats).GetFields().Select(constant => (string)constant.GetRawConstantValue()!);
}
