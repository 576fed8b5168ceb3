/*
 * Turns the name of a property into a text. A property calls Term or TermWithSpaces without an
 * argument, the compiler fills in the property's name through CallerMemberName, and the helper
 * passes it to ScriptLocalization.Get. For example, LOADING asks for "LOADING". The other parts of
 * this class use these two private helpers as well, so a change to either affects them too.
 * Properties whose term differs from their name call ScriptLocalization.Get themselves. The scene
 * constants take no part in this and are never translated.
 */
using System.Runtime.CompilerServices;

namespace Client;

/// <summary>
/// Texts for the screens, in the player's language. Most are found in the text tables by the name of their property. Each subsystem has its own file.
/// This one has the shared texts, and the paths and names of scenes.
/// </summary>
public static partial class QZ_UI_Screen_Strings
{
    /// <summary>
    /// The constants that contain slashes are paths, and those without are bare scene names, so the
    /// two kinds can't be exchanged. Being const, their values are compiled into the code that uses
    /// them, and any other assembly that does so must be rebuilt after a change.
    /// </summary>
    public const string kMainMenuScene = "Quorrels/Game/Scenes/Scene_MainMenu";
    public const string kLobbyScene = "Quorrels/Game/Scenes/Scene_Lobby";
    public const string kClassicLobbyScene = "Quorrels/Game/Scenes/Scene_ClassicLobby";
    /// <summary>
    /// Holds the same path as kLobbyScene and kACSLobbyScene. Comparing a path with these constants
    /// can't tell which of the three was meant, and moving the scene means changing all three.
    /// </summary>
    public const string kSquadLobbyScene = "Quorrels/Game/Scenes/Scene_Lobby";
    public const string kGameScene = "MainGame/Scenes/QZ_GameScene";
    public const string kEventGameScene = "MainGame/Scenes/QZ_SRGameScene";
    public const string kSquidIsLandGameScene = "MainGame/Scenes/QZ_SRGameScene_SIL";
    /// <summary>
    /// Equals the last segment of kMainMenuScene. Nothing derives one from the other, so both have
    /// to change together.
    /// </summary>
    public const string kMainMenuSceneName = "Scene_MainMenu";
    /// <summary>
    /// Both kLobbyScene and kDevilPlaygroundLobby end in this name, so the name alone doesn't tell
    /// which of those two scenes is meant.
    /// </summary>
    public const string kAcsLobbySceneName = "Scene_Lobby";
    public const string kJailBreakGameSceneName = "QZ_JBGameScene_Addressable";
    /// <summary>
    /// Has the same scene name as kLobbyScene but lies in another folder, so only the full path
    /// distinguishes them.
    /// </summary>
    public const string kDevilPlaygroundLobby = "MainGame/Scenes/Scene_Lobby";
    public const string kDevilPlaygroundGameScene = "MainGame/Scenes/QZ_DPGGameScene";
    public const string kPumbleWarsGameScene = "MainGame/Scenes/QZ_PumbleWarScene";
    public const string kMumbaiMapGameScene = "MainGame/Scenes/MumbaiMapScene_TDM";
    public const string kMumbaiBRMapGameScene = "MainGame/Scenes/MumbaiMapScene_BR";
    public const string kPumbleWarTutorialScene = "MainGame/Scenes/QZ_PumbleWarTutorialScene";
    public const string kQuorrelsDemo = "MainGame/Scenes/QZ_Quorrels";
    public const string kQuorrelsTry = "MainGame/Scenes/QZ_QuorrelsTry";
    public const string kQuorrelsFTUE = "MainGame/Scenes/QZ_QuorrelTutorialScene";
    public const string kACSLobbyScene = "Quorrels/Game/Scenes/Scene_Lobby";
    public const string kDelhiBRMapGameScene = "MainGame/Scenes/DelhiMapScene_BR";

    public static string LOADING => Term();
    public static string HOW_TO_PLAY => Term();
    public static string PLAY => Term();
    public static string NO_INTERNET => Term();
    public static string CONNECTION_FAILED => Term();
    public static string CHECK_CONNECTION_MSG => Term();
    public static string COMING_SOON => Term();
    public static string EXIT => Term();
    public static string OK => Term();
    public static string YES => Term();
    public static string NO => Term();
    public static string UPDATE => Term();
    public static string CANCEL => Term();
    public static string CONFIRM => Term();
    public static string REPLAY => Term();
    public static string QUIT => Term();
    public static string LEFT => Term();
    public static string NONE => Term();
    public static string YOU_ARE_SPECTATOR => Term();
    public static string ON => Term();
    public static string OFF => Term();
    public static string BACK => Term();
    public static string RETRY => Term();
    /// <summary>
    /// Asks for the same term as QUIT and so gives the same text, unlike OK_NORMALCASE below, which
    /// has a term of its own.
    /// </summary>
    public static string QUIT_NORMALCASE => ScriptLocalization.Get("QUIT");
    public static string OK_NORMALCASE => Term();
    public static string NOT_NOW => Term();
    public static string ALLOW => Term();
    public static string GO => ScriptLocalization.Get("Go");
    public static string ALERT => ScriptLocalization.Get("Alert");
    public static string LOST_CONNECTION => Term();
    public static string NO_DISK_SPACE_MAP_DOWNLOAD => Term();
    /// <summary>
    /// The term is DISCONNECTED_REASON, so the entry isn't found under the property's name.
    /// </summary>
    public static string DISCONNECTED_FROM_GAME => ScriptLocalization.Get("DISCONNECTED_REASON");
    public static string NO_RESULT_FOUND => Term();
    public static string YOU => Term();
    public static string COMPLETED => Term();
    public static string SPECTATING => Term();
    public static string UNLOCKED => Term();
    public static string CONGRATULATIONS => Term();
    public static string AWESOME => Term();
    public static string OUT_OF_APP_ALERT => Term();
    public static string OR => Term();
    public static string NEXT => Term();
    public static string SPECTATOR => Term();
    public static string SKIP => Term();

    /// <summary>Returns the text whose term is the name of the calling property.</summary>
    static string Term([CallerMemberName] string name = "") => ScriptLocalization.Get(name);

    /// <summary>Returns the text whose term is the name of the calling property, with spaces in place of the underscores.</summary>
    static string TermWithSpaces([CallerMemberName] string name = "") => ScriptLocalization.Get(name.Replace('_', ' '));
}
