using System.Numerics;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>Runs a fight without a server. No client controls the characters, and the clock jumps from step to step.</summary>
sealed class StagedFight
{
    readonly ManualTime mTime = new();

    /// <param name="playerStatistics">If given, the first character belongs to a player with these statistics instead of a bot.</param>
    /// <param name="startsFight">Whether to advance the match until the fight has begun.</param>
    public StagedFight(string eventId, int people = 16, IReadOnlyDictionary<string, int>? playerStatistics = null, bool startsFight = true)
    {
        var content = new GameContent(GameFolders.Content);
        var accounts = new TestAccounts(content);
        var world = new RoomWorld(accounts, new ServerClock(speed: 1, mTime), content, seed: 1);
        RoomPlan plan = world.Events.ById(eventId)!;
        Room = new ActorRoom(world, new RoomLoop(world), plan, "QUTEST", number: 1);
        foreach (RoomPlayer person in accounts.GetBotsAsync().Result.Take(people)) Room.AddBot(person, world.Heroes.Build(person));
        if (playerStatistics is not null)
        {
            Occupant first = Room.Players.First();
            first.IsBot = false;
            first.Account = first.Account with { Statistics = playerStatistics };
        }
        // The empty action is what the room does once the match is over.
        Match = (ShooterMatch)GameModes.All[plan.Mode].ActorRules!(Room, () => { });
        Room.Match = Match;
        Match.Prepare();
        Match.Begin();
        if (startsFight) Until(() => Match.IsFighting);
    }

    public ActorRoom Room { get; }
    public ShooterMatch Match { get; }

    /// <summary>Runs the match until something happens, and fails if that takes longer than the given seconds of the room's clock.</summary>
    public void Until(Func<bool> happens, double within = 60)
    {
        for (double passed = 0; !happens(); passed += RoomLoop.Step.TotalSeconds)
        {
            Assert.True(passed < within, "it never happened");
            mTime.Jump(RoomLoop.Step);
            Room.Step();
        }
    }

    /// <summary>Like <see cref="Until"/>, but also calls an action before each check of the condition.</summary>
    public void RepeatUntil(Func<bool> happens, double within, Action action) => Until(() =>
    {
        action();
        return happens();
    }, within);

    public void Run(double seconds)
    {
        DateTimeOffset end = Match.Now + TimeSpan.FromSeconds(seconds);
        Until(() => Match.Now >= end, within: seconds + 1);
    }

    /// <summary>Moves a character to a position.</summary>
    public static void Put(Fighter who, Vector2 at)
    {
        PWPlayerPosition place = who.Actor.FindOne<PWPlayerPosition>(Types.CAPTURE_THE_FLAG_PLAYER_POSITION)!;
        place.x = Thousandths.From(at.X);
        place.y = Thousandths.From(at.Y);
    }
}
