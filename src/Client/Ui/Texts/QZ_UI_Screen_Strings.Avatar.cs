/*
 * Resolves a wardrobe or pet text each time a property is read. Term passes the property's own
 * name to ScriptLocalization.Get, and the remaining properties pass a literal term. No result is
 * stored here, so a caller that keeps the string keeps the text of that moment.
 */
namespace Client;

/// <summary>Texts of the wardrobe and the pets. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string COLOR => Term();
    public static string HAT => Term();
    public static string SKIN => Term();
    public static string EMOTE => Term();
    public static string EQUIPPED => Term();
    public static string NOTHING_EQUIPPED => Term();
    public static string TAP_AN_ITEM => Term();
    public static string EQUIP_THIS => Term();
    public static string BUY_AT => Term();
    public static string PROCESSING => Term();
    public static string SQUID_WIN_COUNT => Term();
    public static string SQUID_WIN_SING_COUNT => Term();
    public static string WIN_SQUID_TO_UNLOCK => Term();
    public static string DAILY_LOGIN_DAY_UNLOCK => Term();
    /// <summary>
    /// The literal is the term, and its {0} comes back unfilled unless the look-up replaces it, so
    /// the caller has to supply the level.
    /// </summary>
    public static string UNLOCK_BY_LEVEL => ScriptLocalization.Get("Unlocks at Level {0}");
    public static string HATCH => Term();
    public static string SHIELD_INFO => Term();
    public static string SUPER_KILL_INFO => Term();
    public static string SUPER_CAPTURE_INFO => Term();
    public static string PUMBLE_SPEED_INFO => Term();
    public static string PUMBLE_VISION_INFO => Term();
    public static string DEVIL_VISION_INFO => Term();
    public static string AUTO_TASK_INFO => Term();
    /// <summary>
    /// The term is this sentence and not the property's name. Rewording it here asks the tables for
    /// another entry.
    /// </summary>
    public static string WAR_SKIN_INFO => ScriptLocalization.Get("This skin needs to be unlocked from the PumblePass");
    public static string WAR_SKIN_SELECTION => ScriptLocalization.Get("Skin equipped");
}
