/*
 * Offers the mini-game of the zone that the player has entered. The first frame turns the list of
 * MiniGameManager into a map from collider to mini-game. Entering a zone stores its number and
 * enables the button, and LoadMiniGame later starts the game with that number.
 */
using QZ_MiniTasks;
using Tarsel.Logging;

namespace Client;

/// <summary>Lets a player who enters a zone open its mini-game.</summary>
public sealed class PlayerMiniGameController : Component
{
    [Field] Button button = null!;
    [Field] Label text = null!;
    [Field] MiniGameManager miniGameManager = null!;

    readonly Dictionary<Collider, MiniGameHolder> miniGameMap = [];
    /// <summary>
    /// Number from the last zone entered. It stays after leaving, while the button is disabled.
    /// </summary>
    int miniTask;

    protected override void OnFirstFrame()
    {
        // Built once, so zones added later aren't noticed. If two entries share a collider, the
        // last one counts.
        foreach (var zone in miniGameManager.MiniGames) miniGameMap[zone.game] = zone;
        button.Interactable = false;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        // Colliders that aren't in the list are ignored.
        if (!miniGameMap.TryGetValue(other, out var found)) return;
        DebugLogger.Log($"GameFound{found.miniTask}");
        button.Interactable = true;
        text.Text = $"{found.miniTask}";
        miniTask = found.miniTask;
    }

    protected override void OnTriggerLeave(Collider other)
    {
        if (!miniGameMap.TryGetValue(other, out var lost)) return;
        DebugLogger.Log($"Game Lost{lost.miniTask}");
        button.Interactable = false;
        text.Text = "";
    }

    public void LoadMiniGame() => QZ_MiniTasksManager.mInstance?.StartMiniTask((QZMiniTasks)miniTask, locationId: null);

    public void BackToMainMenu()
    {
        QZUIManager.Instance.LoadSceneAndShowScreen(QZ_UI_Screen_Strings.kMainMenuScene, showLoadingAnim: false);
        // The short loading animation, in place of the loading screen for scenes.
        UIManager.Instance.PushLoadingScreen(isScene: false);
    }
}
