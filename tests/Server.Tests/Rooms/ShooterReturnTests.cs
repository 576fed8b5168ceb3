using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;
using static Server.Tests.Rooms.Fights;

namespace Server.Tests.Rooms;

/// <summary>Tests how fighters respawn and reconnect, and who controls their character meanwhile.</summary>
public class ShooterReturnTests
{
    [Theory]
    [InlineData("TDMRB", true)]
    [InlineData("QVTDM", false)]
    public async Task Players_outside_the_circle_are_hurt_only_in_events_with_a_storm(string eventId, bool hurts)
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, eventId);
        var (match, _) = await OnTheServer(rooms, me);
        // Clients report when their player is outside the safe zone.
        me.SendComponent(Types.PLAYER_ISVULNERABLE, new PlayerVulnerable { isVulnerable = true });
        bool IsVulnerable() => me.Me.FindOne<PlayerVulnerable>(Types.PLAYER_ISVULNERABLE)!.isVulnerable;
        await me.Until(IsVulnerable, "vulnerable");
        // If the event has a storm, it begins after 70 seconds and knocks the player out. After the respawn, the player isn't vulnerable any more.
        await me.Until(() => hurts ? !IsVulnerable() : match.SecondsFought > 100, "back, or vulnerable for long");
        await ServerHeard(me);
        Assert.Equal(hurts, me.Changed.Exists(c => c.Actor == me.Id && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Storm }));
        Assert.Equal(!hurts, IsVulnerable());
    }

    [Fact]
    public async Task A_player_respawns_inside_the_safe_zone_once_the_storm_has_reached_the_spawn_point()
    {
        await using var rooms = new TestRooms(speed: 40);
        ScriptedPlayer me = await FightAsync(rooms, "TDMRB");
        var (match, myFighter) = await OnTheServer(rooms, me);
        myFighter.Tally.Deaths = 1; // so this is a respawn, not the start of the match
        // The safe zone appears after 70 seconds.
        await me.Until(() => match.SecondsFought > 72, "in the storm's time");
        // The player may respawn half-way to the middle of the map, but not beyond it.
        Assert.True(match.IsStart(myFighter, myFighter.Start / 2));
        Assert.False(match.IsStart(myFighter, -myFighter.Start / 2));
    }

    [Fact]
    public async Task A_player_who_respawns_in_a_battle_royale_jumps_to_the_spawn_point_and_walks_from_there()
    {
        await using var rooms = new TestRooms(speed: 10, prepare: TestRooms.WithGoodLines);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        var (match, myFighter) = await OnTheServer(rooms, me);
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            myFighter.Tally.Deaths = 1; // so this is a respawn, not the start of the match
            myFighter.ReturnedAt = match.Now;
            Vector2 middle = match.Map.Storm!.At;
            Vector2 leap = new(50, 0);
            // The player may respawn anywhere in the circle, but only the first leap counts as the respawn.
            Assert.True(Leaps(middle - leap, middle));
            Assert.False(Leaps(middle, middle + leap));
        });

        bool Leaps(Vector2 from, Vector2 to) => match.Follow(sender: myFighter.Occupant, actor: myFighter.Occupant, from, to) == to;
    }

    [Fact]
    public async Task A_disconnected_player_can_rejoin_the_running_match_as_the_same_player()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string code = me.Settings.code;
        var (_, myFighter) = await OnTheServer(rooms, me);
        myFighter.Occupant.SlowSince = DateTimeOffset.MaxValue;   // never slow for long enough to be evicted
        me.Walk(new Vector2(3, 4));
        await me.Until(() => me.PositionOf(me.Id) == new Vector2(3, 4), "there");
        me.Cut();

        ScriptedPlayer rejoined = await rooms.SignInAsync("Ann");
        rejoined.Join(code, JoinAs.PLAYER_ONLY, again: true);
        await rejoined.Until(() => rejoined.State is not null, "back");
        Assert.Equal(Statuses.PW_IN_MINIGAME, rejoined.MatchStatus);
        Assert.Equal(new Vector2(3, 4), rejoined.PositionOf(rejoined.Id));
        Assert.False(rejoined.Me.FindOne<DisconnectedData>(Types.DISCONNECTED)!.isDisconnected);
        // The new connection is judged from scratch.
        Assert.Null(myFighter.Occupant.SlowSince);
        await rejoined.Until(() => rejoined.MyBots.Count() == 7, "playing its bots again");
        Assert.Contains(rejoined.Changed, c => c.Comp.Id == Ids.CUSTOM_DATA_MATCH_REJOIN);

        ScriptedPlayer stranger = await rooms.SignInAsync("Eve");
        stranger.Join(code, JoinAs.PLAYER_ONLY, again: true);
        await stranger.Until(() => stranger.JoinError != ErrorCode.NONE, "refused");
        Assert.Equal(ErrorCode.GAME_ALREADY_ENDED, stranger.JoinError);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_disconnected_or_minimised_player_respawns_at_the_spawn_point(bool isMinimised)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        var (match, myFighter) = await OnTheServer(rooms, me);
        me.Walk(new Vector2(3, 4));
        await me.Until(() => me.PositionOf(me.Id) == new Vector2(3, 4), "there");
        if (isMinimised) me.SendComponent(Types.IS_ACTIVE, new Active { IsActive = false });
        else me.Cut();
        await me.Until(() => !myFighter.Occupant.IsThere, "away");
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            myFighter.InvincibleUntil = default;
            match.Combat.Hurt(myFighter, damage: 9999, by: null, PlayerHealth.Type.None);
            Assert.True(myFighter.IsDead);
        });
        await me.Until(() => !myFighter.IsDead, "on his feet again");
        await rooms.Server.VisitRoomsAsync(_ => Assert.InRange(Vector2.Distance(myFighter.Start, myFighter.Position), 0, 0.01f));
    }

    /// <summary>The room accepts this character's hits only from the client that controls the squad's bots.</summary>
    [Fact]
    public void The_character_of_a_disconnected_player_still_hurts_enemies()
    {
        var staged = new StagedFight("QVTDM", people: 8, playerStatistics: new Dictionary<string, int>());
        ShooterMatch match = staged.Match;
        Fighter absent = match.Fighters.Single(fighter => !fighter.Occupant.IsBot);
        Fighter friend = match.Fighters.First(fighter => fighter != absent && fighter.SquadId == absent.SquadId);
        Fighter foe = match.Fighters.First(fighter => fighter.SquadId != absent.SquadId);
        friend.Occupant.IsBot = false;
        friend.Occupant.Visitor = new VisitorRecorder(staged.Room, friend.Occupant.Account).Visitor;
        // The room checks every second who controls the bots of each squad. Now it is the friend's client.
        staged.Run(1.5);
        StagedFight.Put(foe, absent.Position);
        ReportHit(foe);
        Assert.Equal(foe.MaxHealth, foe.Health);
        ReportHit(friend);
        Assert.True(foe.Health < foe.MaxHealth);

        void ReportHit(Fighter reporter)
        {
            var hit = new BotBulletFire { killerId = absent.Id, victimId = foe.Id };
            match.ReceiveComponent(sender: reporter.Occupant, actor: reporter.Occupant, Types.BOT_BULLET_FIRE, reporter.Id, hit.ToSFS());
        }
    }

    /// <summary>The last player's client controlled the bots. Without it they no longer fight, so the match has to end.</summary>
    [Theory]
    [InlineData("QVTDM")]
    [InlineData("QVBR")]
    public async Task A_fight_ends_for_spectators_when_its_last_player_has_left(string eventId)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await FightAsync(rooms, eventId), cat = await rooms.SignInAsync("Cat");
        cat.Join(ann.Settings.code, JoinAs.SPECTATOR_ONLY);
        await cat.Until(() => cat.MatchStatus == Statuses.PW_IN_MINIGAME, "watching");
        ann.LeaveRoom();
        await rooms.Within(100, cat, () => cat.Changed.Exists(c => c.Comp.Data is WinnerComp { Winners.Count: > 0 }), "told who has won");
    }

    [Fact]
    public async Task A_player_who_rejoins_a_decided_match_receives_the_result_and_is_paid_once()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string code = me.Settings.code;
        var (match, myFighter) = await OnTheServer(rooms, me);
        me.Cut();
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            match.AddScore(myFighter, 9999);
            match.CheckEnd();
        });

        ScriptedPlayer rejoined = await rooms.SignInAsync("Ann");
        await rejoined.Until(() => !rooms.Accounts.Ended.IsEmpty, "decided");
        rejoined.Join(code, JoinAs.PLAYER_ONLY, again: true);
        await rejoined.Until(() => rejoined.Changed.Exists(c => c.Comp.Id == Ids.MATCH_END), "told the result");
        Assert.Equal(MatchResult.Win, Assert.Single(rooms.Accounts.Ended).Result);
    }

    [Fact]
    public async Task Bots_are_taken_over_by_a_client_that_is_not_minimised()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), ben = await rooms.SignInAsync("Ben");
        ann.QuickPlay("QVTDM");
        ben.QuickPlay("QVTDM");
        await ann.Until(() => ann.MatchStatus != "" && ann.Settings.code != "", "in the match");
        Assert.NotNull(ann.State.FindOne(Types.PLAYER, ben.Id));
        var (owner, other) = ann.MyBots.Any() ? (ann, ben) : (ben, ann);

        owner.SendComponent(Types.IS_ACTIVE, new Active { IsActive = false });
        await other.Until(() => other.MyBots.Count() == 6, "playing all bots");
        owner.SendComponent(Types.IS_ACTIVE, new Active { IsActive = true });
        other.SendComponent(Types.IS_ACTIVE, new Active { IsActive = false });
        await owner.Until(() => owner.MyBots.Count() == 6, "playing all bots in turn");
    }

    [Fact]
    public async Task A_fight_begins_without_waiting_for_a_friend_with_a_minimised_game()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer ann = await rooms.SignInAsync("Ann"), bob = await rooms.SignInAsync("Bob");
        ann.HostGame(eventId: "QVTDM");
        await ann.Until(() => ann.State is not null, "hosting");
        bob.Join(ann.Settings.code);
        await bob.Until(() => bob.Me is not null, "with her");
        bob.SendComponent(Types.IS_ACTIVE, new Active { IsActive = false });
        await ann.Until(() => ann.Last<Active>(active => !active.IsActive) is not null, "told that he looks elsewhere");
        ann.Send(RoomSendCommands.START_MATCH, new KeyValues());
        await ann.Until(() => ann.RoomStatus == Statuses.IN_PROGRESS, "loading");
        ann.ReportLoaded();
        await rooms.Within(60, ann, () => ann.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
    }

    [Fact]
    public async Task A_knocked_out_player_can_respawn_as_another_owned_hero_with_the_stats_of_the_account()
    {
        await using var rooms = new TestRooms(speed: 5);
        rooms.Accounts.Owned.AddRange(["IGS-1-2", "IGS-3-4"]);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        Protocol.Rooms.Hero Hero() => me.Me.FindOne<Protocol.Rooms.Hero>(Types.HERO)!;
        void Choose(string id) => me.SendComponent(Types.HERO, new Protocol.Rooms.Hero { heroAvatarId = id, health = 9999 });
        int Deaths() => me.Me.FindOne<PlayerStats>(Types.PLAYER_STATS)!.totalDeath;

        // Lets an enemy knock the player out, and waits for the respawn.
        async Task FallAndReturn(Action meanwhile)
        {
            string enemy = me.Enemies.First();
            int deaths = Deaths();
            await me.Until(() =>
            {
                me.Walk(me.PositionOf(me.Id), bot: enemy);
                me.Shoot(me.Id, bot: enemy);
                return Deaths() > deaths;
            }, "knocked out");
            meanwhile();
            await me.Until(() => !me.IsKilled(me.Id), "back");
            Assert.Null(me.Me.FindOneComp(Types.TIMER, Types.HERO_SWAP_TIMER));
        }

        // Players can't change their hero while they are alive, and never to one that they don't own.
        Choose("IGS-3-4");
        await FallAndReturn(() => Choose("IGS-2-1"));
        Assert.Equal("IGS-1-2", Hero().heroAvatarId);

        await FallAndReturn(() =>
        {
            // Opening the list of heroes prolongs the offer, but only the first time.
            for (int look = 0; look < 2; look++) me.Act(ActionCommandTypes.BROWSE_HEROES, new KeyValues());
            // Chooses the hero IGS-3. The level is that of the account, whatever the client says.
            Choose("IGS-3-10");
        });
        Assert.Equal(("IGS-3-4", 1350, 1350), (Hero().heroAvatarId, Hero().health, me.HealthOf(me.Id)));
        Assert.Equal("WPN-3-1", me.Me.FindOne<HeroWeapon>(Types.WEAPON, "0")!.Id);
        Assert.Null(me.Me.FindOne<HeroWeapon>(Types.WEAPON, "1"));
        // The offer after the second knock-out is prolonged once, from 4 to 8 seconds. It is listed twice, as added and as changed, but both entries show the
        // latest time.
        IEnumerable<CompData?> offers = me.Changed.Where(c => c.Comp.Id == Types.HERO_SWAP_TIMER).Select(c => c.Comp.Data);
        Assert.Equal([4000, 8000, 8000], offers.Cast<Protocol.Rooms.Acs.Timer>().Select(timer => timer.TimeFull));
    }
}
