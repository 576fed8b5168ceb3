/*
 * Resolves the texts of modes and maps on each read. Several properties here use a term that
 * differs from their name, so look at the right-hand side, not at the name, to find the entry in
 * the tables.
 */
namespace Client;

/// <summary>Texts of the modes, their maps and what unlocks them. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string GAME_MODE => Term();
    public static string MURDER_MYSTERY => Term();
    public static string HIDE_AND_SEEK => Term();
    public static string COPS_AND_POLICE => Term();
    public static string JAIL_BREAK => Term();
    public static string SQUID_ROYALE => Term();
    public static string SQUAD_ISLAND => TermWithSpaces();
    public static string MURDER_MYSTERY_TIP => Term();
    /// <summary>
    /// Reads the entry that ends in _NEW. Editing an entry called HIDE_SEEK_TIP would not change
    /// this text. COP_ROBBER_TIP below works the same way.
    /// </summary>
    public static string HIDE_SEEK_TIP => ScriptLocalization.Get("HIDE_SEEK_TIP_NEW");
    public static string COP_ROBBER_TIP => ScriptLocalization.Get("COP_ROBBER_TIP_NEW");
    public static string REACH => Term();
    public static string TO_UNLOCK => Term();
    public static string IQ => Term();
    public static string XP => Term();
    /// <summary>
    /// Shares its term with QUORREL below, so both show the same text, and a change to that entry
    /// changes both.
    /// </summary>
    public static string PUMBLE_WAR => ScriptLocalization.Get("TEAM BATTLE");
    public static string QUORREL => ScriptLocalization.Get("TEAM BATTLE");
    public static string SELECT_MAP => Term();
    public static string MAP => Term();
    public static string SELECTED_MAP => Term();
    public static string SELECTED_MODE => Term();
    public static string ANY => Term();
    public static string MAP_MODE_SELECTOR_INFO => Term();
    public static string MAP_NAME => Term();
    /// <summary>
    /// Asks for the bare map name, "MANSION", without the MAP_NAME prefix.
    /// </summary>
    public static string MAP_NAME_MANSION => ScriptLocalization.Get("MANSION");
    public static string MAP_NAME_PRISON => ScriptLocalization.Get("PRISON");
    public static string FTUE_COMPLETE_MESSAGE => Term();
    public static string DEVIL_PLAYGROUND => TermWithSpaces();
}
