/*
 * Resolves event, leaderboard and level texts whenever they are read. Names with underscores go
 * two ways: Term keeps the underscores, and TermWithSpaces replaces them before the look-up, so a
 * new property has to use the helper that matches its entry in the tables.
 */
namespace Client;

/// <summary>Texts of events, leaderboards and levels. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    /// <summary>
    /// Asks for "EVENT ENDED", while EVENT_ENDS_IN below asks for its name with the underscores
    /// kept.
    /// </summary>
    public static string EVENT_ENDED => TermWithSpaces();
    public static string SEE_WINNER => TermWithSpaces();
    public static string EVENTS => Term();
    public static string PRE_REGISTER => Term();
    public static string LIMITED_SLOTS => Term();
    public static string EARLY_ACCESS => Term();
    public static string PRE_REGISTER_COMPLETE => Term();
    public static string WILL_BE_IN_TOUCH => Term();
    public static string AVAILABLE_NOW => Term();
    public static string EVENT_ENDS_IN => Term();
    public static string EVENT_STARTS_IN => Term();
    public static string WAITLISTED => Term();
    public static string EXCLUSIVE_REWARDS => Term();
    public static string REGISTERING => Term();
    public static string REGISTER => Term();
    public static string PURCHASE => Term();
    public static string EARLY_ACCESS_READY => Term();
    public static string GET_EARLY_ACCESS => Term();
    public static string RANK => Term();
    public static string PLAYER_NAME => TermWithSpaces();
    public static string GAME_PLAYED => Term();
    public static string COINS_EARNED => Term();
    public static string NAME => Term();
    public static string WIN_LOSE => Term();
    public static string WINS => Term();
    public static string LEADERBOARD => Term();
    public static string GLOBAL_RANK => TermWithSpaces();
    public static string NO_STATS_AVAILABLE => TermWithSpaces();

    // The terms are the English texts themselves.
    public static string LEVEL_UP_INFO => ScriptLocalization.Get("LEVEL {0}! \n +NEW REWARDS");
    /// <summary>
    /// The line break and the spaces on both sides of it belong to the term. The caller supplies
    /// the amount of XP for {0}.
    /// </summary>
    public static string NEXT_LEVEL_XP => ScriptLocalization.Get("{0} XP \n REQUIRED");
}
