using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>A player, spectator or bot in a classic room.</summary>
public sealed class ClassicSeat : IRoomGuest
{
    /// <summary>Numbers that clients use for the animation of a figure.</summary>
    const byte kIdle = (byte)PlayerState.Idle, kWalk = (byte)PlayerState.Walk, kRun = (byte)PlayerState.Run;

    public required RoomPlayer Account { get; set; }

    /// <summary>The connection; null for bots and disconnected players.</summary>
    public Visitor? Visitor
    {
        get;
        set
        {
            field = value;
            if (value is not null) Household = value.Household;
        }
    }

    /// <summary>Key of the household from which the player last connected, see <see cref="Callers"/>.</summary>
    public string Household { get; private set; } = "";

    /// <summary>Number of the connection with which the player entered the room; negative for bots.</summary>
    public required int UserId { get; init; }

    /// <summary>Number that identifies the player in the room's updates to the clients.</summary>
    public required byte Number { get; init; }
    public int Spawn { get; set; }
    public int Color { get; set; }
    public bool IsHost { get; set; }
    public bool IsSpectator { get; set; }
    public bool CameTooLate { get; init; }
    public bool IsBot { get; internal set; }

    /// <summary>True while each client lets a bot wander by itself, as in the lobby.</summary>
    public bool Wanders { get; set; } = true;
    public bool IsAlive { get; set; } = true;
    public bool WantsReplay { get; set; }

    /// <summary>True while the player is disconnected or has minimised the game.</summary>
    public bool IsAway { get; set; }
    public PlayerInGameStatus Status { get; set; } = PlayerInGameStatus.IN_GAME;

    /// <summary>Why the player has left; NONE while they have their seat.</summary>
    public LeaveGameReason LeftReason { get; set; }

    /// <summary>
    /// The player's latest position; null if they have none. One that the client has sent is kept exactly, since the client repeats its message until it
    /// gets the same one back.
    /// </summary>
    public Position? Position { get; private set; }

    /// <summary>True if the position is newer than the last update that the room has sent.</summary>
    public bool HasMoved { get; set; }

    /// <summary>Players whose clients have not received the latest position of this player yet.</summary>
    public HashSet<ClassicSeat> Unaware { get; } = [];

    public required WalkLimit Walker { get; set; }
    public KeyValues? CustomData { get; set; }

    /// <summary>Number of players whom this player may still kick as the host of a private room.</summary>
    public int KicksLeft { get; set; }

    /// <summary>Time from which the player's inactivity is counted.</summary>
    public DateTimeOffset LastSign { get; set; }
    public DateTimeOffset? SlowSince { get; set; }

    /// <summary>The scheduled removal of a player who has disconnected.</summary>
    public Schedule.Entry? Expires { get; set; }

    /// <summary>The player's own countdowns, which others see only if the match allows it.</summary>
    public ClassicTimers Timers { get; } = new();
    public RateLimit Chat { get; } = new();
    public RateLimit Emotes { get; } = new();

    /// <summary>Throttles messages that the player has minimised the game or returned to it.</summary>
    internal Throttle AttentionThrottle { get; init; } = null!;
    internal Throttle CustomDataThrottle { get; init; } = null!;

    public string Id => Account.Id;

    /// <summary>True if the player could begin the next match: connected, and no longer at the results.</summary>
    public bool IsReady => Visitor is not null && Status != PlayerInGameStatus.IN_GAME_END;

    /// <summary>Sets the player's position, which is then sent to the others; null if the player has none.</summary>
    public void MoveTo(Position? place)
    {
        Position = place;
        HasMoved = place is not null;
        if (!HasMoved) Unaware.Clear();
    }

    /// <summary>
    /// Lets the player walk towards a position. Returns true if they can have arrived by now; the room then moves them there. Otherwise, returns false and
    /// moves them as far along the path as they can have come, so that nobody is blocked for good.
    /// </summary>
    /// <param name="way">Corners of the path, beginning with the player's position.</param>
    public bool WalkTowards(IReadOnlyList<Vector2> way, Position to, float speed)
    {
        Vector2 reached = Walker.Walk(way, speed);
        bool canHaveArrived = reached == way[^1];
        if (canHaveArrived) return true;
        bool hasComeCloser = reached != way[0];
        if (hasComeCloser) MoveTo(new Position(reached.X, reached.Y, ventId: null, hiddenAtId: null, to.GetDirection(), to.AnimationState));
        return false;
    }

    /// <summary>Stops the figure of a player who is away, which would otherwise run on the spot.</summary>
    public void Halt()
    {
        if (Position is { AnimationState: kWalk or kRun } at)
            MoveTo(new Position(at.GetPosX(), at.GetPosY(), at.VentId, at.HiddenAtId, at.GetDirection(), kIdle));
    }

    public PlayerCustomData ReadCustomData() => CustomData is { } data ? new PlayerCustomData().WithSFS(data) : new PlayerCustomData();

    /// <summary>Creates a record about the player that contains only their number. Callers add what has changed.</summary>
    public KeyValues BeginRecord() => new KeyValues(capacity: 16).PutByte(Player.SFS_PLAYER_ID, Number);

    /// <param name="place">The player's position, as far as the receiver may know it; null to leave it out.</param>
    public KeyValues Describe(HeroBook heroes, Position? place)
    {
        // Each client moves the NPCs by itself. During a match the room moves the bots, so they are described like players.
        bool isMovedByClients = IsBot && Wanders;
        KeyValues player = BeginRecord()
            .PutUtf(Player.ID, Id).PutUtf(Player.SHORT_ID, Account.ShortId).PutInt(Player.SFS_USER_ID, UserId)
            .PutInt(Player.SPAWN_AT, Spawn).PutBool(Player.IS_HOST, IsHost).PutBool(Player.IS_SPECTATOR, IsSpectator)
            .PutBool(Player.IS_NPC, isMovedByClients).PutByte(Player.IN_GAME_STATUS, (byte)Status).PutBool(Player.WANTS_TO_REPLAY, WantsReplay)
            .PutBool(Player.ABOUT_TO_BE_DISCONNECTED, IsAway)
            .PutObject(Player.AVATAR, Looks().ToSFS()).PutObject(Player.HERO, heroes.BuildLooks(Account).ToComponent().ToSFS())
            .PutObject(Player.PLAYER_GAME, Record().ToSFS());
        if (place is not null) player.PutObject(Player.POSITION, place.ToSFS());
        if (CustomData is not null) player.PutObject(Player.CUSTOM_DATA, CustomData);
        if (LeftReason != LeaveGameReason.NONE) player.PutByte(Player.LEFT_REASON, (byte)LeftReason);
        return player;
    }

    public SFSPlayerGame Record() => new() { Stats = new(Account.Statistics), CustomInfo = Account.CustomInfo.ToDictionary(c => c.Key, c => (string?)c.Value) };

    public Avatar Looks()
    {
        var avatar = new Avatar(Account.Equipped.Where(e => e.Key is Avatar.SKIN_SLOT or Avatar.HAT_SLOT or Avatar.PET_SLOT))
        {
            DisplayName = Account.Name,
            Color = Color,
        };
        avatar.SetDefaultsForEmptyData();
        return avatar;
    }
}
