using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms;
using Server.Rooms.Classic;
using Server.Rooms.Deduction;

namespace Server.Tests.Rooms;

/// <summary>Runs a classic match of bots without a server. The clock jumps from step to step.</summary>
sealed class Staged<T> where T : ClassicMatch
{
    readonly ManualTime mTime = new();
    readonly List<ClassicSeat> mAwakePlayers = [];
    readonly DateTimeOffset mBegan;

    public Staged(int seed, int players, GameMode mode, GameMap map, Func<ClassicRoom, T> createMatch, string? pet = null)
    {
        var content = new GameContent(GameFolders.Content);
        Accounts = new TestAccounts(content);
        World = new RoomWorld(Accounts, new ServerClock(speed: 1, mTime), content, seed);
        Room = new ClassicRoom(World, new RoomLoop(World), World.Events.ByMode(mode, map)!, "QUTEST", number: 1, isPublic: false);
        foreach (RoomPlayer bot in Accounts.GetBotsAsync().Result.Take(players))
        {
            var equipped = new Dictionary<string, string>(bot.Equipped);
            if (pet is not null) equipped[Avatar.PET_SLOT] = pet;
            Room.AddBot(bot with { Equipped = equipped });
        }
        Match = createMatch(Room);
        Room.Match = Match;
        mBegan = World.Now;
        Match.Begin();
    }

    public TestAccounts Accounts { get; }
    public RoomWorld World { get; }
    public ClassicRoom Room { get; }
    public T Match { get; }

    /// <summary>Minutes that the match has lasted so far, by the room's clock.</summary>
    public double Minutes => (World.Now - mBegan).TotalMinutes;

    public void Step()
    {
        mTime.Jump(RoomLoop.Step);
        foreach (ClassicSeat player in mAwakePlayers) player.LastSign = World.Now;
        Room.Step();
    }

    /// <summary>Runs the match until something happens, and fails if that takes longer than the given minutes of the room's clock.</summary>
    public Staged<T> Until(Func<bool> happens, int minutes = 10)
    {
        double maxSteps = TimeSpan.FromMinutes(minutes) / RoomLoop.Step;
        for (int steps = 0; !happens(); steps++)
        {
            Assert.True(steps < maxSteps, "it never happened");
            Step();
        }
        return this;
    }

    /// <summary>Like <see cref="Until"/>, but also calls an action before each check of the condition.</summary>
    public void RepeatUntil(Func<bool> happens, Action action) => Until(() =>
    {
        action();
        return happens();
    });

    /// <inheritdoc cref="SeatExtensions.BecomePerson"/>
    /// <param name="isAwake">Whether the player counts as active at each step, so that the room doesn't evict them as idle.</param>
    public ClassicSeat Person(ClassicSeat seat, bool isAwake = true)
    {
        seat.BecomePerson();
        if (isAwake) mAwakePlayers.Add(seat);
        return seat;
    }

    /// <summary>Returns the player's messages, as far as the chat still keeps them.</summary>
    public IEnumerable<string> Said(Suspect speaker) => Said(speaker, since: default);

    /// <inheritdoc cref="Said(Suspect)"/>
    /// <param name="since">Leaves out earlier messages.</param>
    public IEnumerable<string> Said(Suspect speaker, DateTimeOffset since)
    {
        long from = since.ToUnixTimeMilliseconds();
        return Room.mTalk.LinesFor(speaker.Seat)
            .Where(line => line.GetText(PlayerChat.PLAYER_ID) == speaker.Id && line.GetLong(PlayerChat.AT) >= from)
            .Select(line => line.GetText(PlayerChat.MESSAGE)!);
    }

    /// <summary>Moves a player to a position at once.</summary>
    public static void Put(Suspect who, System.Numerics.Vector2 at) =>
        who.Seat.MoveTo(new Protocol.Rooms.Classic.Position(at.X, at.Y, ventId: null, hiddenAtId: null, Direction.LEFT, (int)PlayerState.Idle));
}
