/*
 * Makes icons for cops and robbers from one template and keeps them all in a dictionary by player
 * id. Cops go into the frames of mCopContainers, robbers into m_Content. Drawing ends by setting
 * the captured and maze states, which game events later refresh through OnGameEvent.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The bar at the top in cops and robbers: the cops, and which robbers are free, captured or in the maze.</summary>
public sealed class JailbreakHUD : HeadBar
{
    [Field] List<Node> mCopContainers = [];

    readonly Dictionary<string, PlayerIconJailbreakHUD> dicPlayerIcon = [];

    protected override GameMode Mode => GameMode.COPS_N_ROBBERS;

    public override void DrawPlayerHUD()
    {
        foreach (var icon in dicPlayerIcon.Values) icon.Node.Destroy();
        dicPlayerIcon.Clear();
        var cops = Everybody.FindAll(player => player.IsDevil);
        foreach (var (place, frame) in mCopContainers.Index())
        {
            frame.Active = place < cops.Count;
            if (place < cops.Count) Add(cops[place], frame);
        }
        foreach (var robber in Everybody.FindAll(player => !player.IsDevil)) Add(robber, m_Content);
        // The dictionary also holds the cops, whose icons sit in their own frames, so its count
        // would make the panel too wide.
        FitPanel(m_Content.Children.Length);
        UpdatePlayerHUD();
        UpdatePlayerMazeiCon();
    }

    void Add(Player player, Node parent)
    {
        var icon = pfab_PlayerIcon.Make(parent).Get<PlayerIconJailbreakHUD>()!;
        // This must precede SetPlayerCaptured, which looks for the icon's id among the players who
        // have left.
        icon.SetPlayerColor(ClassicFigure.ColorOf(player), player.Id);
        dicPlayerIcon[player.Id] = icon;
    }

    public override void UpdatePlayerHUD()
    {
        foreach (var player in Everybody)
            if (dicPlayerIcon.TryGetValue(player.Id, out var icon)) icon.SetPlayerCaptured(player.IsCaptured, player.IsDevil);
    }

    public override void UpdatePlayerTaskOnHUD()
    {
        foreach (var player in Everybody)
            if (!player.IsDevil && dicPlayerIcon.TryGetValue(player.Id, out var icon)) icon.SetTaskDone(player.AllTasksDone);
    }

    public void UpdatePlayerMazeiCon()
    {
        var maze = Room?.MazeState;
        bool isOn = maze is { MazeStatus: MazeStatus.IN_MAZE or MazeStatus.IN_MAZE_EJECTION };
        // Each icon is set, so the maze signs also go out when the maze ends. Without a maze, isOn
        // is false and maze is not read.
        foreach (var (id, icon) in dicPlayerIcon) icon.UpdateMazeiCon(isOn && maze!.Has(id));
    }

    protected override void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        // The base call returns early while the bar isn't drawn, but the updates below still run.
        // Before the first drawing the dictionary is empty, so they change nothing.
        base.OnGameEvent(name, gameEvent);
        if (gameEvent is not (MazeStateUpdatedEvent or FullStateRefreshEvent)) return;
        UpdatePlayerHUD();
        UpdatePlayerMazeiCon();
    }
}
