/*
 * Checks the battle royale rules in two ways. Some tests play over a connection: FightAsync brings
 * a ScriptedPlayer into a fight, VisitRoomsAsync triggers falls or sets values on the server's own
 * match, and Until handles incoming messages until the client sees the result. The others use a
 * StagedFight, place fighters by hand and advance the match with Run and Until, so they can check
 * its state right after each step. Falls are mostly caused by calling Fallen directly, which makes
 * the outcome independent of aim and damage.
 */
using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;
using static Server.Tests.Rooms.Fights;

namespace Server.Tests.Rooms;

/// <summary>Tests when players of a battle royale are down or eliminated, and what the storm does.</summary>
public class RoyaleRulesTests
{
    /// <summary>Events with a battle royale: one in which each player fights alone, and one with squads of four.</summary>
    const string kSoloEvent = "QVBR", kSquadEvent = "EVT-LAMPS";

    [Fact]
    public async Task Squad_members_revive_each_other_in_a_battle_royale()
    {
        await using var rooms = new TestRooms(speed: 3);
        ScriptedPlayer me = await FightAsync(rooms, kSquadEvent);
        string enemy = me.Enemies.First();
        // Needs an enemy squad with at least two members; in the solo event First would throw
        // here.
        string friendOfEnemy = me.Enemies.First(e => e != enemy && me.SquadOf(e) == me.SquadOf(enemy));
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (RoyaleMatch)((ActorRoom)room).Match!;
            // The enemy's friends are still standing, so this fall only knocks the enemy down.
            match.Fallen(match.Find(enemy)!, match.Find(me.Id), PlayerHealth.Type.Bullet);
        });
        await me.Until(() => me.IsDown(enemy), "down");
        Assert.False(me.IsKilled(enemy));
        // The friend is usually more than 1 unit away, so Walk has Carry move them on the server
        // first. The revival sent next then starts beside the victim.
        me.Walk(me.PositionOf(enemy), bot: friendOfEnemy);
        me.Act(ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", enemy), bot: friendOfEnemy);
        await me.Until(() => !me.IsDown(enemy), "up again");
        // A revived player has only a part of their health.
        Assert.InRange(me.HealthOf(enemy), 1, 700);
    }

    [Fact]
    public void A_second_friend_can_continue_an_interrupted_revival_even_after_a_second_fall()
    {
        var staged = new StagedFight(kSquadEvent);
        Fighter victim = staged.Match.Fighters[0];
        Fighter[] friends = [.. staged.Match.Fighters.Where(fighter => fighter.SquadId == victim.SquadId && fighter != victim).Take(2)];
        // The second round shows that neither the progress nor the credit of the first revival
        // upsets a later one.
        for (int fall = 1; fall <= 2; fall++)
        {
            staged.Match.Fallen(victim, by: null, PlayerHealth.Type.Bullet);
            Assert.True(victim.IsDown);
            foreach (Fighter friend in friends)
            {
                StagedFight.Put(friend, victim.Position);
                staged.Match.ReceiveAction(friend.Occupant, friend.Occupant, ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", victim.Id));
                // One second is too short for a revival, so the first friend leaves it unfinished.
                // The second friend arrives 0.2 seconds after that.
                staged.Run(1);
                // The first friend walks away too early.
                if (friend == friends[0]) StagedFight.Put(friend, victim.Position + new Vector2(20, 0));
                staged.Run(0.2);
            }
            staged.Until(() => !victim.IsDown, within: 10);
            Assert.False(staged.Match.Combat.Hurt(victim, damage: 1, by: null, PlayerHealth.Type.Bullet)); // invincible for a moment
            // Only the friend who finishes is credited: the tallies are (0, 1) after the first
            // fall and (0, 2) after the second.
            Assert.Equal((0, fall), (friends[0].Tally.Revives, friends[1].Tally.Revives));
        }
    }

    [Theory]
    [InlineData(kSoloEvent)]
    [InlineData(kSquadEvent)]
    public void Each_storm_wave_deals_its_stated_damage_outside_the_circle_and_none_inside(string eventId)
    {
        // Far more than the storm takes in 4 seconds, so nobody falls while the damage is
        // measured.
        const int kHealth = 1_000_000;
        var staged = new StagedFight(eventId);
        var inside = staged.Match.Fighters[0];
        var outside = staged.Match.Fighters[1];
        Vector2? announcedMiddle = null;
        for (int wave = 1; wave <= Circle().TotalWaves; wave++)
        {
            // Keeps everybody alive until the wave begins.
            staged.RepeatUntil(() => Circle().WaveNumber == wave, within: 60, () =>
            {
                // Refilling at each step also means that both fighters enter the measurement with
                // exactly kHealth.
                foreach (Fighter fighter in staged.Match.Fighters) fighter.Health = fighter.MaxHealth = kHealth;
            });
            var middle = new Vector2(Thousandths.ToUnits(Circle().StartingCenterX), Thousandths.ToUnits(Circle().StartingCenterY));
            // Each wave must start at the centre that the previous wave announced as its target.
            // The first wave has nothing to compare with.
            if (announcedMiddle is { } announced) Assert.Equal(announced, middle);
            announcedMiddle = new Vector2(Thousandths.ToUnits(Circle().CenterX), Thousandths.ToUnits(Circle().CenterY));
            StagedFight.Put(inside, middle);
            // One unit beyond the radius at the start of the wave, so this fighter is outside from
            // the first hit on.
            StagedFight.Put(outside, middle + new Vector2((float)Circle().StartingRadius + 1, 0));
            staged.Run(4);
            Assert.Equal(kHealth, inside.Health);
            // The storm hits once a second.
            Assert.InRange(kHealth - outside.Health, 3 * Circle().Damage, 5 * Circle().Damage);
        }

        // Looks the component up anew at each call, so the loop sees the values of the current
        // wave.
        StormComp Circle() => staged.Room.Game.FindOne<StormComp>(Types.STORM)!;
    }

    [Fact]
    public async Task A_downed_player_is_eliminated_when_the_last_standing_friend_leaves_and_the_attacker_gets_the_knockout()
    {
        await using var rooms = new TestRooms(speed: 3);
        ScriptedPlayer me = await FightAsync(rooms, kSquadEvent);
        string enemy = me.Enemies.First();
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (RoyaleMatch)((ActorRoom)room).Match!;
            List<Fighter> squad = [.. match.Fighters.Where(f => f.SquadId == match.Find(enemy)!.SquadId)];
            // Skipping the first member leaves one friend standing. Otherwise the last of these
            // falls would not be a mere knock-down.
            foreach (Fighter fallen in squad.Skip(1)) match.Fallen(fallen, match.Find(me.Id), PlayerHealth.Type.Bullet);
            Assert.All(squad.Skip(1), f => Assert.True(f.IsDown));
            // The storm eliminates one of them, but the knock-out still counts for the player.
            match.Fallen(squad[1], by: null, PlayerHealth.Type.Storm);
            ((ActorRoom)room).Remove(squad[0].Occupant);
            Assert.All(squad.Skip(1), f => Assert.True(f.IsOut));
            Fighter mine = match.Find(me.Id)!;
            // In a squad of four this makes 3 kills, including the one whom the storm finished
            // off.
            Assert.Equal(squad.Count - 1, mine.Tally.Kills);

            // After the first hit, friends could still revive the player. The second one eliminates the player.
            match.Fallen(mine, by: null, PlayerHealth.Type.Storm);
            Assert.True(mine.IsDown && rooms.Accounts.Out.IsEmpty);
            match.Fallen(mine, by: null, PlayerHealth.Type.Storm);
            ((ActorRoom)room).Remove(mine.Occupant);
            // Single also demands that there is exactly one entry, so removing squad[0] above must
            // not have added an outcome.
            MatchOutcome whenEliminated = rooms.Accounts.Out.Single(), whenLeaving = rooms.Accounts.Ended.Single();
            // Leaving after the elimination must repeat the outcome already reported, not turn it
            // into a worse place or a quit.
            Assert.Equal((whenLeaving.Result, whenLeaving.Place, whenLeaving.Quit), (whenEliminated.Result, whenEliminated.Place, whenEliminated.Quit));
            Assert.Equal(whenLeaving.Statistics, whenEliminated.Statistics);
        });
    }

    [Fact]
    public async Task The_storm_eliminates_a_player_who_stays_outside_and_who_can_then_leave()
    {
        await using var rooms = new TestRooms(speed: 30);
        ScriptedPlayer me = await FightAsync(rooms, kSoloEvent);
        // The corner of the map is outside of all circles but the first.
        me.Walk(new Vector2(-125, -88));
        // Changed keeps every update, so a storm hit is found even if a later update has replaced
        // it in the state.
        await me.Until(() => me.Changed.Exists(c => c.Actor == me.Id && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Storm }), "in the storm");
        await me.Until(() => me.IsOut(me.Id), "out");
        Assert.Contains(me.Changed, c => c.Comp.Data is StormComp { WaveNumber: 2 });
        // Before the circle begins to shrink in the second wave, clients already know how long that will take.
        Assert.Contains(me.Changed, c => c.Comp is { Id: Ids.STORM_WAVE_TIMER, Data: Protocol.Rooms.Acs.Timer { TimeLeft: 0, TimeFull: 22000 } });
        // This clears the client's state, so whatever is read from the room has to be checked
        // before.
        me.LeaveRoom();
        await me.Until(() => !rooms.Accounts.Ended.IsEmpty, "done with it");
        Assert.False(rooms.Accounts.Ended.Single().Quit);
    }

    [LongFact]
    public async Task The_last_circle_closes_too_and_the_healthier_of_two_wins()
    {
        await using var rooms = new TestRooms(speed: 30);
        ScriptedPlayer me = await FightAsync(rooms, kSoloEvent);
        string rival = me.Enemies.First();
        var (match, _) = await OnTheServer(rooms, me);
        List<Fighter> last = [];
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            // The order is that of match.Fighters, so last[0] may be either the player or the
            // rival. The winner is therefore compared with last[0], who gets the 100 points of
            // health.
            last = [.. match.Fighters.Where(f => f.Id == me.Id || f.Id == rival)];
            foreach (var (i, fighter) in last.Index())
            {
                // A single hit of the storm knocks out either of them. Both are invincible until the last circle has closed, so they are hit at the same time.
                fighter.Health = fighter.MaxHealth = i == 0 ? 100 : 50;
                fighter.InvincibleUntil = match.Now + TimeSpan.FromMinutes(5);
            }
        });
        StormComp? Circle() => me.Game.FindOne<StormComp>(Types.STORM);
        await me.Until(() => Circle() is { } circle && circle.WaveNumber == circle.TotalWaves, "last circle");
        var centre = new Vector2(Thousandths.ToUnits(Circle()!.CenterX), Thousandths.ToUnits(Circle()!.CenterY));
        // Uses the centre to which the circle shrinks, not the one where it starts, so both stay
        // inside as long as possible.
        foreach (Fighter fighter in last) me.Carry!(fighter.Id, centre);
        // The component may exist with an empty squad id before there is a winner, so its presence
        // alone isn't enough.
        await me.Until(() => me.Game.FindOne<WinnerComp>(Types.WINNER) is { WinnerSquadId.Length: > 0 }, "decided");
        Assert.Equal(last[0].SquadId, me.Game.FindOne<WinnerComp>(Types.WINNER)!.WinnerSquadId);
        Assert.InRange(Circle()!.StartingRadius, 0, 0.1);
    }
}
