/*
 * Holds only compile-time strings, which are copied into the code that uses them, so another
 * assembly sees a changed value only after it is rebuilt.
 */
namespace Client;

/// <summary>The scenes by path, to load them, and by name, to compare with the active one.</summary>
public static class QZ_UI_Screen_Strings
{
    public const string kMainMenuScene = "Quorrels/Game/Scenes/Scene_MainMenu";
    public const string kLobbyScene = "Quorrels/Game/Scenes/Scene_Lobby";
    /// <summary>
    /// Same path as kLobbyScene and kACSLobbyScene, so comparing paths can't tell the three apart,
    /// and two of them can't be cases of one switch.
    /// </summary>
    public const string kSquadLobbyScene = "Quorrels/Game/Scenes/Scene_Lobby";
    public const string kGameScene = "MainGame/Scenes/QZ_GameScene";
    public const string kEventGameScene = "MainGame/Scenes/QZ_SRGameScene";
    public const string kSquidIsLandGameScene = "MainGame/Scenes/QZ_SRGameScene_SIL";
    /// <summary>
    /// Repeats the last segment of kMainMenuScene, so a renamed scene needs both changed.
    /// </summary>
    public const string kMainMenuSceneName = "Scene_MainMenu";
    public const string kAcsLobbySceneName = "Scene_Lobby";
    /// <summary>
    /// A bare name; no constant here holds a path that ends in it.
    /// </summary>
    public const string kJailBreakGameSceneName = "QZ_JBGameScene_Addressable";
    /// <summary>
    /// Differs from kLobbyScene only by folder: both end in Scene_Lobby, so kAcsLobbySceneName fits
    /// either.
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
}
