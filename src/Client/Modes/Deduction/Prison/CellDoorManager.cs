using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Creates the doors and barriers of the prison, and opens the cells when the match begins.</summary>
public sealed class CellDoorManager : Component
{
    /// <summary>Distance ahead of the player within which a barrier counts as being in the way.</summary>
    const float kBarrierDistance = 0.5f;

    /// <summary>Sort order that puts the barriers above the flat objects of the map.</summary>
    const int kBarrierSortOrder = 5001;

    /// <summary>Name of the signs on the floor in front of holes that are too small for cops.</summary>
    const string kSignName = "NoCops";

    /// <summary>The group of the cops, as it is named in the barriers of the map.</summary>
    const string kCops = "cops";

    /// <summary>The kinds of cell doors, in the order in which they open.</summary>
    static readonly string[] sOpeningOrder = ["DOUBLE", "SIDE", "SINGLE"];

    readonly List<CellDoor> mCells = [];
    /// <summary>The barriers, each with the group of players whom it stops, and with the image that only that group sees.</summary>
    readonly List<(BoxCollider Box, string Who, Node? Picture)> mStops = [];
    bool mIsOpen, mHasExplainedBarrier;

    static CopsRules.CellRules Rules => MatchRules.Of<CopsRules>().Cells;
    static GameManager Game => GameManager.GetInstance();

    protected override void OnFirstFrame()
    {
        if (Node.GetAbove<MapView>() is not { Layout: { } layout } map) return;
        foreach (var gate in layout.Gates)
        {
            // In hide-and-seek nobody may leave the building. A plain door never opens.
            if (gate.LeadsOut && Game.Mode == GameMode.HIDE_N_SEEK) PrisonDoor.Make<PrisonDoor>(Node, gate);
            else if (gate.IsMain) PrisonDoor.Make<MainGateScript>(Node, gate);
            else if (gate.IsCell) mCells.Add(PrisonDoor.Make<CellDoor>(Node, gate));
            else PrisonDoor.Make<AutomaticOpeningDoor>(Node, gate);
        }
        foreach (var stop in layout.Stops)
        {
            var box = new Node(stop.Who, Node) { Layer = "Low", Tag = "World" }.Add<BoxCollider>();
            box.Offset = stop.Box.Middle;
            box.Size = stop.Box.Size;
            box.Enabled = false;
            mStops.Add((box, stop.Who, MakeImage(stop, box.Node)));
        }
        foreach (var sign in map.All(kSignName)) sign.Active = Game.Mode == GameMode.COPS_N_ROBBERS;
    }

    /// <summary>Creates the image of a barrier, if it has one. It is visible only to players whom the barrier stops.</summary>
    static Node? MakeImage(Maps.MapStop stop, Node parent)
    {
        if (stop.Art is not { } art) return null;
        var image = new Node("Barrier", parent).Add<Image>();
        image.Sprite = Content.Get<Sprite>(art);
        image.SortLayer = "Flat";
        image.SortOrder = kBarrierSortOrder;
        image.Node.Position = stop.Box.Middle with { Y = stop.Box.Y };
        image.Node.Scale = new(ActionableObject.kPictureScale);
        image.Node.Active = false;
        return image.Node;
    }

    protected override void OnFrame()
    {
        string myGroup = MyGroup();
        foreach (var (box, stoppedGroup, picture) in mStops)
        {
            bool stopsMe = stoppedGroup == myGroup;
            box.Enabled = stopsMe;
            picture?.Active = stopsMe;
            // Captured robbers have barriers, too, but only cops are told why they can't pass.
            if (stopsMe && myGroup == kCops && !mHasExplainedBarrier) ExplainBarrier(box);
        }
        if (!mIsOpen && Game.GameData.Game is { GameStatus: GameStatus.IN_PROGRESS }) OpenAllCellGate();
    }

    /// <summary>The local player's group, named as in the barriers of the map; empty if no barrier stops the player.</summary>
    static string MyGroup()
    {
        if (Game.Mode != GameMode.COPS_N_ROBBERS || Game.GameData.GetMyPlayer() is not { } me) return "";
        if (me.IsDevil) return kCops;
        return me.IsCaptured ? "captured" : "";
    }

    /// <summary>Explains a barrier when the player runs into one for the first time.</summary>
    void ExplainBarrier(BoxCollider barrier)
    {
        if (Game.GetMyClassicFigure() is not { } me || !barrier.Contains(me.Node.WorldPosition + me.pMoveDirection * kBarrierDistance)) return;
        mHasExplainedBarrier = true;
        InGameManager.Instance?.InitConsoleMessage(ScriptLocalization.Get("ONLY_ROBBERS_FIT"), showDelay: 0, hideDelay: 4);
    }

    public void OpenAllCellGate()
    {
        mIsOpen = true;
        float firstDelay = Game.Mode == GameMode.COPS_N_ROBBERS ? Rules.First : 0;
        Run(OpenAllCellGateDelay(firstDelay));
    }

    IEnumerator OpenAllCellGateDelay(float delay)
    {
        yield return Wait.Seconds(delay);
        foreach (var cell in mCells.OrderBy(cell => Array.IndexOf(sOpeningOrder, cell.Gate.Kind)))
        {
            cell.Open();
            yield return Wait.Seconds(Rules.Next);
        }
        // Nobody can leave a cell before the last door has opened.
        foreach (var cell in mCells) cell.HideCollisionObject();
    }
}
