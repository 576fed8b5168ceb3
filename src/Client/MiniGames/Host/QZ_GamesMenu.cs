/*
 * Hides its menu and has the manager start the chosen mini-game; the manager's Reset shows the
 * menu again through Instance.
 */
namespace QZ_MiniTasks;

/// <summary>A menu that opens mini-games outside a match.</summary>
public sealed class QZ_GamesMenu : Component
{
    [Field] Node mMenu = null!;

    public static QZ_GamesMenu? Instance { get; private set; }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        // A menu created later may have replaced this one, and its registration must survive.
        if (Instance == this) Instance = null;
    }

    public void LoadGame(int gameId)
    {
        EnableDisableGamesMenu(false);
        // Without a location, chance decides between two mini-games of the same task.
        QZ_MiniTasksManager.mInstance?.StartMiniTask((QZMiniTasks)gameId, locationId: null);
    }

    public void EnableDisableGamesMenu(bool state) => mMenu.Active = state;
}
