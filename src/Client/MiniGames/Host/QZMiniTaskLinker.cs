using Protocol.Rooms;

namespace QZ_MiniTasks;

/// <summary>Assigns a panel to a kind of mini-game on a map.</summary>
public sealed class QZMiniTaskLinker
{
    public QZMiniTasks TaskID;

    /// <summary>The panel, once it is loaded.</summary>
    public Node? TaskParentObject;

    [Template] public string TaskAssetAddress = "";
    public GameMap GameMap = GameMap.MANSION;
    public bool isSabotage;

    /// <summary>Term of the instructions below the panel; empty if the panel explains itself.</summary>
    [Term] public string Help = "";

    /// <summary>What the banner says after a win.</summary>
    [Term] public string CompletedText = "";
}
