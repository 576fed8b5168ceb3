namespace Protocol.Rooms;

/// <summary>Small values about a player in a classic room, mostly reported by the player's client.</summary>
public sealed class PlayerCustomData
{
    public const string IS_MOVING = "ismv";
    public const string CELL_INDEX = "ci";
    public const string TILE_INDEX = "ti";
    public const string IS_ELIMINATED_CURRENT_GAME = "isecg";
    public const string TAP_PER_SECOUND = "tps";
    public const string TOUCHDOWN_LOC = "tl";
    public const string HONEYCOMB_PERCENT = "HCP";
    public const string HONEYCOMB_SHAPE_ID = "HSI";
    public const string IS_PET_DOING_TASK = "ispdt";
    public const string PLAYERGAME_KEY = "pg";

    /// <summary>Value of <see cref="HoneyCombPercent"/> once the shape is cut out completely.</summary>
    public const int HONEYCOMB_WHOLE = 100;

    /// <summary>Value of <see cref="HoneyCombPercent"/> once the honeycomb is broken.</summary>
    public const int HONEYCOMB_CRACKED = -1;

    public bool IsMoving { get; set; }

    /// <summary>Row of the glass bridge on which the player stands or to which they are jumping; -1 before the bridge.</summary>
    public int CellIndex { get; set; } = -1;

    /// <summary>
    /// Pane of the glass bridge on which the player stands or to which they are jumping: 0 for the upper one, 1 for the lower one, -1 for none.
    /// </summary>
    public int TileIndex { get; set; } = -1;
    public bool IsEliminatedCurrentGame { get; set; }
    public int TapPerSecond { get; set; }
    public string TouchDownLocation { get; set; } = "";
    public int HoneyCombPercent { get; set; }
    public int HoneyCombShapeID { get; set; }
    public bool IsPetDoingTask { get; set; }
    public SFSPlayerGame? PlayerGame { get; set; }

    public static bool DidSomeoneTouchLocation(IEnumerable<Player> players, string location) =>
        players.Any(p => p.PlayerCustomData?.TouchDownLocation == location);

    public static int CountUniqueTouchDownLocation(IEnumerable<Player> players) =>
        players.Select(p => p.PlayerCustomData?.TouchDownLocation).Where(l => !string.IsNullOrEmpty(l)).Distinct().Count();

    public PlayerCustomData WithSFS(KeyValues sfsObj)
    {
        IsMoving = sfsObj.GetBool(IS_MOVING);
        CellIndex = sfsObj.GetInt(CELL_INDEX);
        TileIndex = sfsObj.GetInt(TILE_INDEX);
        IsEliminatedCurrentGame = sfsObj.GetBool(IS_ELIMINATED_CURRENT_GAME);
        TapPerSecond = sfsObj.GetInt(TAP_PER_SECOUND);
        TouchDownLocation = sfsObj.GetText(TOUCHDOWN_LOC) ?? "";
        HoneyCombPercent = sfsObj.GetInt(HONEYCOMB_PERCENT);
        HoneyCombShapeID = sfsObj.GetInt(HONEYCOMB_SHAPE_ID);
        IsPetDoingTask = sfsObj.GetBool(IS_PET_DOING_TASK);
        if (sfsObj.GetObject(PLAYERGAME_KEY) is { } record) PlayerGame = new SFSPlayerGame().WithSFS(record);
        return this;
    }

    public KeyValues ToSFS()
    {
        KeyValues sfsObj = new KeyValues(capacity: 10)
            .PutBool(IS_MOVING, IsMoving)
            .PutInt(CELL_INDEX, CellIndex)
            .PutInt(TILE_INDEX, TileIndex)
            .PutBool(IS_ELIMINATED_CURRENT_GAME, IsEliminatedCurrentGame)
            .PutBool(IS_PET_DOING_TASK, IsPetDoingTask);
        if (TapPerSecond != 0) sfsObj.PutInt(TAP_PER_SECOUND, TapPerSecond);
        if (TouchDownLocation.Length > 0) sfsObj.PutUtf(TOUCHDOWN_LOC, TouchDownLocation);
        if (HoneyCombPercent != 0) sfsObj.PutInt(HONEYCOMB_PERCENT, HoneyCombPercent);
        if (HoneyCombShapeID != 0) sfsObj.PutInt(HONEYCOMB_SHAPE_ID, HoneyCombShapeID);
        if (PlayerGame is not null) sfsObj.PutObject(PLAYERGAME_KEY, PlayerGame.ToSFS());
        return sfsObj;
    }

    public PlayerCustomData Clone() => new PlayerCustomData().WithSFS(ToSFS());
}
