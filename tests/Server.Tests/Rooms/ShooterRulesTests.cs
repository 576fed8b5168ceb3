using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;
using static Server.Tests.Rooms.Fights;

namespace Server.Tests.Rooms;

/// <summary>Tests the rules of a fight: weapons, hits and knock-outs.</summary>
public class ShooterRulesTests
{
    [Fact]
    public async Task Only_possible_hits_count()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.First();
        string friend = me.MyBots.First(b => me.SquadOf(b) == me.Squad);
        int enemyHealth = me.HealthOf(enemy);
        int friendHealth = me.HealthOf(friend);

        // These hits don't count: on an enemy who is too far away, on a teammate, and by somebody who doesn't exist.
        me.Shoot(enemy);
        me.Walk(me.PositionOf(friend));
        me.Shoot(friend);
        me.Shoot(enemy, bot: "NOBODY");
        await ServerHeard(me);
        Assert.Equal((enemyHealth, friendHealth), (me.HealthOf(enemy), me.HealthOf(friend)));

        me.Walk(me.PositionOf(enemy));
        me.Shoot(enemy);
        // The same hit again as a component, which clients with a good connection send too.
        me.SendComponent(Types.BULLET_HIT, new BulletHit { vid = enemy });
        await me.Until(() => me.HealthOf(enemy) < enemyHealth, "hit");
        await ServerHeard(me);
        int damage = me.Me.FindOne<HeroWeapon>(Types.WEAPON, "0")!.Damage;
        Assert.Equal(enemyHealth - damage, me.HealthOf(enemy));
    }

    [Fact]
    public async Task Hits_without_a_shot_and_steps_that_are_too_long_are_refused()
    {
        await using var rooms = new TestRooms(speed: 5, prepare: TestRooms.WithGoodLines);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.First();
        Fighter meThere = null!, enemyThere = null!;
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            meThere = match.Find(me.Id)!;
            enemyThere = match.Find(enemy)!;
        });
        var home = meThere.Position;
        // Carry moves a character on the server. Without it, the client can only report that it is with the enemy.
        var carry = me.Carry;
        me.Carry = null;
        me.Walk(enemyThere.Position);
        await ServerHeard(me);
        Assert.InRange(Vector2.Distance(home, meThere.Position), 0, 10);

        me.Carry = carry;
        me.Walk(enemyThere.Position);
        for (int i = 0; i < 30; i++) me.Act(ActionCommandTypes.BULLET_HIT, new BulletHit { vid = enemy }.ToSFS());
        await ServerHeard(me);
        Assert.Equal(enemyThere.MaxHealth, enemyThere.Health);
    }

    [Fact]
    public async Task The_super_weapon_can_be_drawn_only_when_charged_and_is_put_away_when_empty()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        KeyValues super = new KeyValues().PutUtf("wpid", "WPN-1-2").PutInt("ty", 1); // "ty" is the slot.
        int Slot() => me.Me.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)!.Slot;
        SuperWeaponProgress Charge() => me.Me.FindOne<SuperWeaponProgress>(Types.SUPER_WEAPON_PROGRESS)!;
        me.Act(ActionCommandTypes.SWITCH_WEAPON, super);
        await ServerHeard(me);
        Assert.Equal(0, Slot());

        await me.Until(() =>
        {
            if (me.Enemies.FirstOrDefault(e => !me.IsKilled(e)) is { } enemy)
            {
                me.Walk(me.PositionOf(enemy));
                me.Shoot(enemy);
            }
            return Charge().PowerFillPercent >= 1;
        }, "charged");
        me.Act(ActionCommandTypes.SWITCH_WEAPON, super);
        await me.Until(() => Slot() == 1, "armed");
        Assert.Equal(0, Charge().CurrentPower);
        // A shot of the first weapon, fired before the client knew of the new one.
        me.Act(ActionCommandTypes.BULLET_FIRE, new WeaponAnimation().ToSFS().PutInt("ty", 0));
        await ServerHeard(me);
        Assert.True(me.Me.FindOne<Ammo>(Types.AMMO, "1")!.IsFull());

        string victim = me.Enemies.First(e => !me.IsKilled(e));
        me.Walk(me.PositionOf(victim));
        int before = me.HealthOf(victim);
        int lowest = before;
        await me.Until(() =>
        {
            // The victim heals after some seconds without a hit.
            lowest = Math.Min(lowest, me.HealthOf(victim));
            me.Shoot(victim);
            return Slot() == 0;
        }, "empty");
        await ServerHeard(me);
        lowest = Math.Min(lowest, me.HealthOf(victim));
        int damage = me.Me.FindOne<HeroWeapon>(Types.WEAPON, "1")!.Damage;
        // At least two of the three bullets have hit.
        Assert.True(lowest <= Math.Max(0, before - 2 * damage));
    }

    /// <summary>Damage counts for less than knock-outs and assists, and the player's own deaths don't count at all.</summary>
    [Fact]
    public void The_best_player_of_a_match_has_most_knock_outs_and_assists()
    {
        var points = new GameContent(GameFolders.Content).Rules.Read<ShooterRules>().Mvp;
        double best = new Tally { Kills = 2, Assists = 1, Deaths = 9 }.Worth(points);
        Assert.True(best > new Tally { Kills = 2, DamageDealt = 20_000 }.Worth(points));
        Assert.True(best > new Tally { Kills = 1, Assists = 2, DamageDealt = 20_000 }.Worth(points));
    }

    [Fact]
    public void The_client_receives_the_longer_range_of_a_trained_hero()
    {
        var heroes = new HeroBook(new GameContent(GameFolders.Content));
        WeaponNumbers first = heroes.Build("IGS-1", level: 1, skin: "").Weapons[0];
        WeaponNumbers trained = heroes.Build("IGS-1", level: 10, skin: "").Weapons[0];
        Assert.True(trained.Range > first.Range);
        Assert.Equal(trained.Range / first.Range, 1 + trained.ToComponent().Farther, 0.001f);
    }

    [Fact]
    public void A_hit_deals_the_damage_of_the_weapon_that_fired_the_bullet()
    {
        var shots = new Shots(new GameContent(GameFolders.Content).Rules.Read<LobbyRules>().Line);
        WeaponNumbers first = new() { Id = "first", BulletsAUse = 2, Flight = 1 };
        WeaponNumbers super = new() { Id = "super", BulletsAUse = 1, Flight = 1 };
        DateTimeOffset now = DateTimeOffset.UnixEpoch;
        shots.TryFire(super, now);
        shots.TryFire(first, now);
        string? Hit(string weapon) => shots.UseUpBullet(primary: first, weaponId: weapon, now)?.Id;
        Assert.Equal("first", Hit("first"));
        // If the client names no weapon, a bullet of the super weapon counts.
        Assert.Equal("super", Hit(""));
        // The super weapon has no bullet left in the air, so one of the first weapon counts.
        Assert.Equal("first", Hit("super"));
    }

    [Fact]
    public async Task A_knocked_out_player_keeps_the_remaining_charge_of_the_super_weapon()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        var (match, myFighter) = await OnTheServer(rooms, me);
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            float fullCharge = myFighter.Hero.Gun.RequiredPower;
            match.Combat.Charge(myFighter, fullCharge);
            match.Combat.TakeWeapon(myFighter, slot: 1);
            match.Combat.Hurt(myFighter, myFighter.Health, by: null, PlayerHealth.Type.Storm);
        });
        await me.Until(() => me.Me.FindOne<PlayerStats>(Types.PLAYER_STATS) is { totalDeath: 1, isKilled: false }, "back");
        Assert.Equal(0, me.Me.FindOne<CurrentWeapon>(Types.CURRENT_WEAPON)!.Slot);
        Assert.Equal(1, me.Me.FindOne<SuperWeaponProgress>(Types.SUPER_WEAPON_PROGRESS)!.PowerFillPercent);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task A_player_who_is_knocked_out_in_a_bush_or_walks_out_of_it_is_no_longer_hidden(bool isKnockedOut)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        var (match, myFighter) = await OnTheServer(rooms, me);
        bool IsHidden() => me.Me.FindOne<PlayerHidden>(Types.PLAYER_ISHIDDEN)!.isHidden;
        me.Walk(match.Map.Bushes[0].Area.Middle);
        me.SendComponent(Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true });
        await me.Until(IsHidden, "in the bush");
        if (!isKnockedOut)
        {
            me.Walk(new Vector2(-125, -88)); // far from the bush
            await me.Until(() => !IsHidden(), "seen");
            return;
        }

        await rooms.Server.VisitRoomsAsync(_ => match.Combat.Hurt(myFighter, myFighter.Health, by: null, PlayerHealth.Type.Storm));
        await me.Until(() => me.Me.FindOne<PlayerStats>(Types.PLAYER_STATS) is { totalDeath: 1, isKilled: false }, "back");
        Assert.False(IsHidden());
    }

    [Fact]
    public void A_knock_out_counts_once_and_the_player_respawns_healed_and_briefly_invincible()
    {
        var staged = new StagedFight("QVTDM");
        ShooterMatch match = staged.Match;
        Fighter killer = match.Fighters[0];
        Fighter victim = match.Fighters.First(fighter => fighter.SquadId != killer.SquadId);
        for (int time = 1; time <= 3; time++)
        {
            staged.Until(TryKnockOut);
            // The victim has been knocked out already.
            Assert.False(TryKnockOut());
            Assert.Equal((time, time, time * match.Rules.Score.Kill),
                (killer.Tally.Kills, victim.Tally.Deaths, killer.Actor.FindOne<ScoreComp>(Types.SCORE)!.Score));
            staged.Until(() => !victim.IsDead);
            Assert.Equal(victim.Hero.Health, victim.Health);
            // The victim is still invincible. The next round tries again until that has ended.
            Assert.False(TryKnockOut());
        }

        // Returns false if the victim can't be hurt now.
        bool TryKnockOut() => match.Combat.Hurt(victim, victim.MaxHealth, killer, PlayerHealth.Type.Bullet);
    }
}
