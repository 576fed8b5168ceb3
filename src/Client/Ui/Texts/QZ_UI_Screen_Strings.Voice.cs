/*
 * Resolves the voice chat texts on each read. All but the microphone request take their term from
 * the property's name, so who can talk or listen is told by separate terms, and the caller picks
 * the property that fits the player's state.
 */
namespace Client;

/// <summary>Texts of the voice chat. Most are found by the name of their property.</summary>
public static partial class QZ_UI_Screen_Strings
{
    /// <summary>
    /// The tags, the line break and the spaces inside the first pair of tags all belong to the
    /// term.
    /// </summary>
    public static string RECORD_PERMISSION_MSG => ScriptLocalization.Get("<b> QUORRELS </b>\nneeds microphone access for <b>VOICE CHAT</b>");
    public static string GHOSTS_CANNOT_TALK_MSG => Term();
    public static string GHOST_CAN_TALK_MSG => Term();
    public static string PUMBLES_CANNOT_TALK_MSG => Term();
    public static string NOBODY_CAN_TALK_MSG => Term();
    public static string PUMBLES_CAN_TALK_MSG => Term();
    public static string PUMBLES_MEETING_TALK_MSG => Term();
    public static string GHOST_CAN_LISTEN_MSG => Term();
    public static string PUMBLE_CAN_LISTEN_MSG => Term();
    public static string AUDIO_SETTING => Term();
    public static string VOICE_LINE_LOST => Term();
    public static string NO_MICROPHONE => Term();
    public static string GO_TO_PRIVACY_SETTINGS => Term();
    public static string GO_TO_APP_SETTINGS => Term();
}
