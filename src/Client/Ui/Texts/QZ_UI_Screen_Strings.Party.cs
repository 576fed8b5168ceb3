/*
 * Resolves squad and round texts on each read. The longer sentences serve as their own terms,
 * while the short ones take the term from the property's name, so only the latter depend on how
 * the property is called.
 */
namespace Client;

/// <summary>Texts of Pool Party. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string YOUR_SQUAD => TermWithSpaces();
    public static string WAIT_SQUAD => ScriptLocalization.Get("Waiting for other squads to join");
    public static string SQUAD_WON => ScriptLocalization.Get("CONGRATULATIONS! YOUR SQUAD WON");
    public static string SQUAD_LOST => ScriptLocalization.Get("TOO BAD! YOUR SQUAD LOST");
    public static string ZAPPED => Term();
    public static string OUT => Term();
    public static string DRAG_TILE => ScriptLocalization.Get("DRAG TO CHOOSE YOUR TILE");
    public static string AUTO_PASS_TIMER => Term();
    public static string SQUAD_VS_SQUAD => Term();
    public static string NEXT_GAME => Term();
    public static string LEADING_POINTS_INFO => Term();
    /// <summary>
    /// The colour tag is part of the term, so it has to stay in step with the entry in the tables.
    /// </summary>
    public static string USE_VOICE_CHAT => ScriptLocalization.Get("USE <color=#FFF100>VOICE CHAT</color> THIS TIME!");
    public static string GAME_COUNT => Term();
    public static string DOUBLE_POINT_INFO => Term();
    public static string TRIPLE_POINT_INFO => Term();
    public static string X_POINT_INFO => Term();
}
