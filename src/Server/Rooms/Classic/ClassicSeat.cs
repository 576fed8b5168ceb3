using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Server.Rooms.Classic;

/// <summary>One player of a classic room.</summary>
public sealed class ClassicSeat : IRoomGuest
{
    /// <summary>As programs number what a figure does.</summary>
    const byte kStands = (byte)PlayerState.Idle, kWalks = (byte)PlayerState.Walk, kRuns = (byte)PlayerState.Run;

    public required RoomPlayer Account { get; set; }

    /// <summary>The connection; null while the player is cut off, and for bots.</summary>
    public Visitor? Visitor
    {
        get;
        set
        {
            field = value;
            if (value is not null) Place = value.Place;
        }
    }

    /// <summary>The household that he called from last.</summary>
    public string Place { get; private set; } = "";

    public required int UserId { get; init; }

    /// <summary>The small number by which messages name the player.</summary>
    public required byte Number { get; init; }
    public int Spawn { get; set; }
    public int Color { get; set; }
    public bool IsHost { get; set; }
    public bool IsSpectator { get; set; }
    public bool CameTooLate { get; init; }
    public bool IsBot { get; internal set; }

    /// <summary>Programs let a waiting bot walk about by themselves.</summary>
    public bool Wanders { get; set; } = true;
    public bool IsAlive { get; set; } = true;
    public bool WantsReplay { get; set; }
    public bool IsAway { get; set; }
    public PlayerInGameStatus Status { get; set; } = PlayerInGameStatus.IN_GAME;

    /// <summary>Why he is gone; nothing while he has his seat.</summary>
    public LeaveGameReason LeftReason { get; set; }

    /// <summary>As the player sent it: he goes on sending until he hears exactly this back.</summary>
    public Position? Position { get; private set; }
    public bool HasMoved { get; set; }

    /// <summary>Who has not heard yet where he stands.</summary>
    public HashSet<ClassicSeat> Unaware { get; } = [];

    public required Walker Walker { get; set; }
    public KeyValues? CustomData { get; set; }
    public int KicksLeft { get; set; }
    public DateTimeOffset LastSign { get; set; }
    public DateTimeOffset? SlowSince { get; set; }
    public Schedule.Entry? Expires { get; set; }

    /// <summary>Countdowns of which only he hears.</summary>
    public ClassicTimers Timers { get; } = new();
    public RateLimit Chat { get; } = new();
    public RateLimit Emotes { get; } = new();

    /// <summary>Whether he looks at his game, and what he does in it that only his program knows.</summary>
    internal LastWish Attention { get; init; } = null!;
    internal LastWish Doings { get; init; } = null!;

    public string Id => Account.Id;

    /// <summary>He could begin the next match: he is neither cut off nor still at his results.</summary>
    public bool IsReady => Visitor is not null && Status != PlayerInGameStatus.IN_GAME_END;

    /// <summary>A step of his own, or one that the match makes for him; the others hear of it.</summary>
    public void MoveTo(Position? place)
    {
        Position = place;
        HasMoved = place is not null;
        if (!HasMoved) Unaware.Clear();
    }

    /// <summary>He says that he has gone there. Until he can have come so far he is on his way, and nobody is locked out for good.</summary>
    /// <param name="way">Its corners, from where he stands.</param>
    public bool Walks(IReadOnlyList<Vector2> way, Position to, float speed)
    {
        Vector2 reached = Walker.Walk(way, speed);
        if (reached == way[^1]) return true;
        if (reached != way[0]) MoveTo(new Position(reached.X, reached.Y, null, null, to.GetDirection(), to.AnimationState));
        return false;
    }

    /// <summary>He has gone in the middle of a step, and must not run on the spot until he is back.</summary>
    public void Halt()
    {
        if (Position is { AnimationState: kWalks or kRuns } at)
            MoveTo(new Position(at.GetPosX(), at.GetPosY(), at.VentId, at.HiddenAtId, at.GetDirection(), kStands));
    }

    public PlayerCustomData ReadCustomData() => CustomData is { } told ? new PlayerCustomData().WithSFS(told) : new PlayerCustomData();

    public KeyValues Names() => new KeyValues(16).PutByte(Player.SFS_PLAYER_ID, Number);

    /// <summary>Everything that the others know of him.</summary>
    public KeyValues Describe(HeroBook heroes, Position? place)
    {
        KeyValues player = Names()
            .PutUtf(Player.ID, Id).PutUtf(Player.SHORT_ID, Account.ShortId).PutInt(Player.SFS_USER_ID, UserId)
            .PutInt(Player.SPAWN_AT, Spawn).PutBool(Player.IS_HOST, IsHost).PutBool(Player.IS_SPECTATOR, IsSpectator)
            .PutBool(Player.IS_NPC, IsBot && Wanders).PutByte(Player.IN_GAME_STATUS, (byte)Status).PutBool(Player.WANTS_TO_REPLAY, WantsReplay)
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
