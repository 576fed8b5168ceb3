/*
 * Resolves texts for lobbies, match settings and kick votes at the moment they are read. The
 * properties return only the text: counts, names and timers have to come from the screen that
 * shows them. Most terms keep their underscores, a few have spaces, and two are full English
 * sentences.
 */
namespace Client;

/// <summary>Texts of the lobbies, the match settings and the votes to kick a player. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string MIN_PLAYER_PRIVACY_TOGGLE => Term();
    public static string CHANGE_PRIVACY_CONFIRM => Term();
    public static string SQUAD_QUIT_CONFIRM => Term();
    public static string GAME_ABANDON_MSG => Term();
    public static string HOST => Term();
    public static string START_MATCH_COUNTER => Term();
    public static string WAITING_FOR_PLAYER => Term();
    public static string WAITING_FOR_REPLAY_PLAYER => Term();
    public static string PUBLIC => Term();
    public static string PRIVATE => Term();
    public static string PING => Term();
    public static string MILLISECOND => Term();
    public static string START => Term();
    public static string GAME_SETTING => Term();
    public static string GAME_SETTING_PRIVACY => Term();
    public static string GAME_SETTING_ACCESS_MSG => Term();
    public static string CUSTOM => Term();
    public static string DEFAULT => Term();
    public static string DONE => Term();
    /// <summary>
    /// This name doubles as the term, so its letters matter to the look-up and not only to the
    /// callers.
    /// </summary>
    public static string SAVE_SETTING_CONFRIM => Term();
    public static string VOTE_TO_KICK => Term();
    public static string KICKED_OUT => Term();
    public static string KICK => Term();
    public static string KICK_STARTED => Term();
    public static string VOTES => Term();
    public static string VOTE_TO_KICK_PLAYER => Term();
    public static string KICK_CAUTION => Term();
    public static string KICK_REMAINING => Term();
    public static string KICK_VOTE_INITIATED => Term();
    public static string INSUFFICENT_PLAYER => Term();
    /// <summary>
    /// Asks for "INSUFFICENT VOTES" with a space, whereas INSUFFICENT_PLAYER above keeps its
    /// underscore.
    /// </summary>
    public static string INSUFFICENT_VOTES => TermWithSpaces();
    public static string REMAINING_VOTE => Term();
    public static string KICK_VOTE_BEGUN => Term();
    public static string TRANSFERRING_TO_LOBBY => TermWithSpaces();
    /// <summary>
    /// The whole two-sentence question is the term, so even a change of punctuation here asks for a
    /// different entry.
    /// </summary>
    public static string EVENT_PUBLIC_LOBBY_TRANSFER =>
        ScriptLocalization.Get("You and your friends will be taken to a public lobby to play this event. Do you want to continue?");
    /// <summary>
    /// A separate term from KICKED_OUT above, so the two texts can differ and are translated
    /// separately.
    /// </summary>
    public static string KICKED_OUT_FROM_GAME => ScriptLocalization.Get("Kicked out from game");
}
