/*
 * Resolves texts for the home screen, joining, rejoining and settings on each read, without
 * storing them. The property's name is the term for those that use Term, so such a name can change
 * only together with its entry in the tables. Properties with a literal can be renamed without
 * changing what they look up.
 */
namespace Client;

/// <summary>Texts of the home screen, of joining rooms and of the settings. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    public static string USERNAME_PLACE_HOLDER => ScriptLocalization.Get("ENTER USERNAME");
    public static string MAX_CHARACTER_ERROR => Term();
    public static string USERNAME_EMPTY_ERROR => Term();
    public static string INVALID_CHARACTER_ERROR => Term();
    public static string JOIN_GAME => Term();
    public static string QUICK_PLAY => Term();
    public static string HOST_GAME => Term();
    /// <summary>
    /// The short tip and HOST_GAME_TIP_LONG are separate terms, so a change to one entry leaves the
    /// other as it is. The tips for quick play and for joining are paired in the same way.
    /// </summary>
    public static string HOST_GAME_TIP => Term();
    public static string QUICK_PLAY_TIP => Term();
    public static string JOIN_GAME_TIP => Term();
    public static string NEW_MODE_UNLOCK => Term();
    public static string HOST_GAME_TIP_LONG => Term();
    public static string QUICK_PLAY_TIP_LONG => Term();
    public static string JOIN_GAME_TIP_LONG => Term();
    /// <summary>
    /// The term differs from the name: this asks for "MY LOBBY", not for "PERSONAL_LOBBY".
    /// </summary>
    public static string PERSONAL_LOBBY => ScriptLocalization.Get("MY LOBBY");
    public static string ROOM_NOT_FOUND => Term();
    public static string ENTER_ROOM_CODE => Term();
    public static string VALID_ROOM_CODE => Term();
    public static string SIGN_IN_FAILED => Term();
    public static string SOUND => Term();
    public static string SFX => Term();
    public static string MUSIC => Term();
    public static string LEAVE_GAME => Term();
    public static string RATE_US => Term();
    public static string SUPPORT => Term();
    public static string FLOATING_JOYSTICK => Term();
    public static string FIXED_JOYSTICK => Term();
    public static string JOYSTICK => Term();
    public static string PLAYER_ID => Term();
    public static string MY_ID => Term();
    /// <summary>
    /// Term passes this name letter for letter, so its spelling has to agree with the entry in the
    /// tables.
    /// </summary>
    public static string AVAIABLE_IN_PRIVATE => Term();
    public static string AVAILABLE_IN_PUBLIC => Term();
    public static string REJOIN => Term();
    public static string REJOIN_SUCCESSFULL => ScriptLocalization.Get("REJOIN SUCCESSFULL!!");
    public static string QUIT_CONFIRMATION => Term();
    public static string UPDATE_GAME => Term();
    public static string QUIT_GAME_MSG => Term();
    public static string CODE => Term();
    public static string GAME_NOT_EXIST => Term();
    public static string RATE_US_DESC => Term();
    public static string ATT_HEADER => Term();
    public static string ATT_DESC_FORMAT => Term();
    public static string GP_ACCOUNT_NOT_SET => Term();
    public static string GC_ACCOUNT_NOT_SET => Term();
    public static string APPLE_ID_ACCOUNT_NOT_SET => Term();
    /// <summary>
    /// The space and the question mark are in the literal, since TermWithSpaces would ask for just
    /// "REJOIN GAME".
    /// </summary>
    public static string REJOIN_GAME => ScriptLocalization.Get("REJOIN GAME ?");
    public static string ATTEMPTING_TO_REJOIN => ScriptLocalization.Get("Attempting to rejoin...");
    /// <summary>
    /// Asks for "RESUME MATCH", with a space.
    /// </summary>
    public static string RESUME_MATCH => TermWithSpaces();
    public static string ACTIVE_MATCH => ScriptLocalization.Get("You have an active match going on..");
    public static string RECONNECT => Term();
    public static string EDIT_CONTROLS => TermWithSpaces();
}
