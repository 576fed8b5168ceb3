/*
 * Holds the short texts by which actors, components and timers are addressed within a room's
 * state. Literal values such as "g" or "ms" can be used as they are, while values with angle
 * brackets or a phrase only say which id applies. An id need not be unique across component types,
 * so a lookup needs the type as well.
 */
namespace Protocol.Rooms;

/// <summary>Well-known ids of actors and components. Some values, such as "game's mode", only describe which id is used.</summary>
public static class Ids
{
    public const string GAME = "g";
    /// <summary>
    /// Describes an id rather than being one: the player's own id takes its place. Passing this
    /// text to a lookup would search for the literal characters.
    /// </summary>
    public const string PLAYER = "<pid>";
    public const string SQUADP = "sP";
    public const string SQUADB = "sB";
    public const string SQUADG = "sG";
    public const string SQUADO = "sO";
    public const string SQUADR = "sR";
    public const string LEFT_PLAYER = "<pid>";
    public const string AVATAR = "<actorId>";
    public const string GENERAL_SETTINGS = "<actorId>";
    public const string POSITION = "<actorId>";
    /// <summary>
    /// Two rules in one text: a player actor uses its own id, while a game actor uses "s#" followed
    /// by an index.
    /// </summary>
    public const string POSITION_INDEX = "<actorId> for player actors, s#<i> for game actors";
    public const string SFSID = "<actorId>";
    public const string SQUAD_COMP = "<actorId>";
    public const string GAME_STATUS = "game's <actorId>";
    public const string MODE_STATUS = "game's mode";
    public const string DPG_STATUS = "DPG";
    public const string FIL_STATUS = "fil";
    public const string PTB_STATUS = "ptb";
    public const string GFG_STATUS = "gfg";
    /// <summary>
    /// Begins with the whole of GFG_STATUS, so compare complete ids; a prefix test for "gfg" would
    /// match both.
    /// </summary>
    public const string GFG_PLAYER_POSITION = "gfgp";
    public const string STATUS_TIMER = "status components timerId";
    public const string PLAYER_STATUS = "<actorId>";
    /// <summary>
    /// Same text as GAME, so only the type of the actor or component tells the two apart.
    /// </summary>
    public const string MATCH_PLAYERS = "g";
    public const string MATCH_START = "ms";
    public const string MATCH_END = "me";
    public const string CUSTOM_DATA_MATCH_REJOIN = "mr";
    public const string MATCH_LEAVE_MIDGAME = "mmg";
    public const string PUMBLE_WAR_STATUS = "PW";
    public const string TDM_STATUS = "qvtdm";
    public const string BR_STATUS = "qvbr";
    public const string PLAYER_POWER_UP_TIMER = "ppwu";
    public const string PLAYER_POWER_UP_COOL_DOWN_TIMER = "cnep";
    public const string SPAWN_COOL_DOWN_TIMER = "spwnrt";
    public const string POWER_SPAWNER_REFRESH_TIME = "prt";
    public const string PROJECTILE_WEAPON_TRANSFORM_LOCALSCALE = "wt";
    public const string CURRENT_AIM = "wa";
    public const string TARGET_CURRENT_DIRECTION = "td";
    public const string ORIENTATION2D = "o";
    public const string TOP_DOWN_CONTROLLER_CURRENT_MOVEMENT = "s";
    public const string STORM_WAVE_TIMER = "smtr";
    public const string STORM_COOLDOWN_TIMER = "scdt";
    public const string PLAYER_REPLAY_TIMER = "rplt";
    public const string PLAYER_DOWN_TIMER = "dt";
    public const string PLAYER_REVIVE_TIMER = "rt";
    public const string INVINCIBLE_TIMER = "ivct";
    public const string IN_GAME_PING_MESSAGE_TIMER = "pm";
    /// <summary>
    /// Separate from INVINCIBLE_TIMER, "ivct", so code that looks for one timer does not find the
    /// other.
    /// </summary>
    public const string RESPAWN_INVINCIBLE_TIMER = "ri";
    public const string FIRE_TIMER = "fr";
    public const string SHOCK_TIMER = "sht";
    public const string MOLLY_DAMAGE_TIMER = "mdt";
    public const string RESPAWN_TIMER = "sptr";

    /// <summary>
    /// Indexes run from 0 to 3 while the ids count from 1, so TEAM_IDS[0] is "tm1" and TEAM_IDS[3]
    /// is "tm4".
    /// </summary>
    public static readonly IReadOnlyList<string> TEAM_IDS = ["tm1", "tm2", "tm3", "tm4"];
}
