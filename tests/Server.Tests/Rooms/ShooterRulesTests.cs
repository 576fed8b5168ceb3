using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;

namespace Server.Tests.Rooms;

/// <summary>What the room does with a player's wishes in a running fight, and what it refuses.</summary>
public class ShooterRulesTests
{
    [Fact]
    public async Task Only_possible_hits_count()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.First();
        string friend = me.MyBots.First(b => me.SquadOf(b) == me.Squad);
        int full = me.HealthOf(enemy);
        int friends = me.HealthOf(friend);

        // Too far away, one's own side, and somebody else's name.
        me.Shoot(enemy);
        me.Walk(me.PositionOf(friend));
        me.Shoot(friend);
        me.Shoot(enemy, bot: "NOBODY");
        await ServerHeard(me);
        Assert.Equal((full, friends), (me.HealthOf(enemy), me.HealthOf(friend)));

        me.Walk(me.PositionOf(enemy));
        me.Shoot(enemy);
        // The same hit again as a component, which programs with a good connection send too.
        me.SendComponent(Types.BULLET_HIT, new BulletHit { vid = enemy });
        await me.Until(() => me.HealthOf(enemy) < full, "hit");
        await ServerHeard(me);
        int damage = me.Me.FindOne<HeroWeapon>(Types.WEAPON, "0")!.Damage;
        Assert.Equal(full - damage, me.HealthOf(enemy));
    }

    [Fact]
    public async Task A_hit_needs_a_shot_and_nobody_leaps()
    {
        await using var rooms = new TestRooms(speed: 5);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.First();
        Fighter meThere = null!, enemyThere = null!;
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            (meThere, enemyThere) = (match.Find(me.Id)!, match.Find(enemy)!);
        });
        var (home, carry) = (meThere.Position, me.Carry);
        me.Carry = null;
        me.Walk(enemyThere.Position);
        await ServerHeard(me);
        Assert.Equal(home, meThere.Position);

        me.Carry = carry;
        me.Walk(enemyThere.Position);
        for (int i = 0; i < 30; i++) me.Act(ActionCommandTypes.BULLET_HIT, new BulletHit { vid = enemy }.ToSFS());
        await ServerHeard(me);
        Assert.Equal(enemyThere.MaxHealth, enemyThere.Health);
    }

    [Fact]
    public async Task The_super_weapon_comes_out_when_it_is_charged_and_goes_when_it_is_empty()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        KeyValues super = new KeyValues().PutUtf("wpid", "WPN-1-2").PutInt("ty", 1);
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

        string victim = me.Enemies.First(e => !me.IsKilled(e));
        me.Walk(me.PositionOf(victim));
        int before = me.HealthOf(victim);
        await me.Until(() =>
        {
            me.Shoot(victim);
            return Slot() == 0;
        }, "empty");
        await ServerHeard(me);
        Assert.True(me.HealthOf(victim) <= Math.Max(0, before - 2 * me.Me.FindOne<HeroWeapon>(Types.WEAPON, "1")!.Damage));
    }

    [Fact]
    public async Task A_gift_is_taken_by_who_stands_there_used_once_and_grows_again()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string TypeAt(string place) => me.State.FindOne(Types.SPAWNER, place)?.FindOne<PowerUpSpawner>(Types.POWERUP_SPAWNER)?.powerUpType ?? "";
        EquippedPowerUpV2 Held() => me.Me.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO)!;
        string place = "";
        await me.Until(() => (place = new[] { "1", "2", "3", "4" }.FirstOrDefault(p => TypeAt(p).Length > 0, "")).Length > 0, "grown");
        string type = TypeAt(place);

        me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place });
        await ServerHeard(me);
        Assert.Equal("", Held().powerUpType);

        Maps.MapLayout map = Maps.MapLayout.Load(GameFolders.Maps, "PUMBLE_WAR");
        me.Walk(map.Powerups[int.Parse(place, System.Globalization.CultureInfo.InvariantCulture) - 1].At);
        me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place });
        await me.Until(() => me.Changed.Exists(c => c.Comp.Data is EquippedPowerUpV2 e && e.powerUpType == type), "taken");
        Assert.Equal("", TypeAt(place));
        if (type != Powerup.SUPERWEAPON)
            me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place, powerUpType = type, isActivated = true });
        await me.Until(() => me.Changed.Exists(c => c.Comp.Data is EquippedPowerUpV2 { isActivated: true }), "used");
        await me.Until(() => Held().powerUpType.Length == 0, "used up");
        await me.Until(() => TypeAt(place).Length > 0, "grown again");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Only_a_server_for_tests_hands_out_gifts_by_command(bool isForTests)
    {
        await using var rooms = new TestRooms(speed: 20, gifts: Powerup.SHIELD, takesTestActions: isForTests);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        EquippedPowerUpV2 Held() => me.Me.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO)!;
        me.Act(ActionCommandTypes.EQUIP_POWER_UP, new KeyValues().PutUtf("psi", "3"));
        await ServerHeard(me);
        Assert.Equal(isForTests ? Powerup.SHIELD : "", Held().powerUpType);
        me.Act(ActionCommandTypes.ACTIVATE_POWER_UP, new KeyValues().PutUtf("si", "4"));
        await ServerHeard(me);
        Assert.Equal(isForTests, Held().isActivated);
    }

    [Fact]
    public async Task A_grenade_hurts_all_enemies_around_it_once()
    {
        await using var rooms = new TestRooms(speed: 20, gifts: Powerup.GRENADE);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        KeyValues Landing(Vector2 at) => new KeyValues().PutInt("x", Thousandths.From(at.X)).PutInt("y", Thousandths.From(at.Y)).PutInt("r", 3000);
        List<string> enemies = [.. me.Enemies];
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(me.PositionOf(enemies[0])));
        await ServerHeard(me);
        Assert.Equal(me.State.FindOne(Types.PLAYER, enemies[0])!.FindOne<Protocol.Rooms.Hero>(Types.HERO)!.health, me.HealthOf(enemies[0]));

        Maps.MapPowerup place = Maps.MapLayout.Load(GameFolders.Maps, "PUMBLE_WAR").Powerups[0];
        me.Walk(place.At);
        await me.Until(() =>
        {
            me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = "1" });
            return me.Me.FindOne<PowerUpEquipped>(Types.POWER_UP_EQUIPPED)!.isPowerUpEquipped;
        }, "armed");
        // Two enemies near each other, one far off.
        Vector2 there = me.PositionOf(enemies[0]);
        int[] before = [.. enemies.Select(me.HealthOf)];
        int[] expected = [.. enemies.Select((e, i) => Vector2.Distance(there, me.PositionOf(e)) > 3
            ? before[i]
            : before[i] - (int)(380 * (1 - 0.5 * Vector2.Distance(there, me.PositionOf(e)) / 3)))];
        me.Walk(there + Vector2.One);
        await me.Until(() => Vector2.Distance(me.PositionOf(me.Id), there) < 2, "near");
        // Not yet thrown, out of reach, then the true landing, told twice.
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        me.Act(ActionCommandTypes.THROW_GRENADE, new KeyValues().PutInt("x", 100).PutInt("y", 100));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there + new Vector2(0, 30)));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        await me.Until(() => !me.Me.FindOne<PowerUpEquipped>(Types.POWER_UP_EQUIPPED)!.isPowerUpEquipped, "thrown");
        await ServerHeard(me);
        Assert.Equal(expected, enemies.Select(me.HealthOf));
        Assert.Equal(before[0] - 380, me.HealthOf(enemies[0]));
    }

    [Fact]
    public async Task Burning_ground_hurts_who_stands_in_it_and_goes_out()
    {
        await using var rooms = new TestRooms(speed: 4);
        rooms.Accounts.Heroes["Ann"] = "IGS-5";
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.Last();
        KeyValues Fire() =>
            new KeyValues().PutInt("r", 3000).PutInt("x", Thousandths.From(me.PositionOf(enemy).X)).PutInt("y", Thousandths.From(me.PositionOf(enemy).Y));
        me.Walk(me.PositionOf(enemy));
        me.Act(ActionCommandTypes.MOLLY_HIT, Fire());
        await ServerHeard(me);
        Assert.Null(me.Game.FindAll<MollyAreaDamage>(Types.MOLLY_AREA_DAMAGE));

        // On a busy machine the match would be over before enough shots had charged it.
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            match.Combat.Charge(ann, ann.Hero.Weapons[0].RequiredPower);
        });
        me.Walk(me.PositionOf(enemy));
        me.Act(ActionCommandTypes.SWITCH_WEAPON, new KeyValues().PutInt("ty", 1));
        me.Act(ActionCommandTypes.BULLET_FIRE, new WeaponAnimation().ToSFS());
        // where the enemy is by now
        for (int claim = 0; claim < 20; claim++) me.Act(ActionCommandTypes.MOLLY_HIT, Fire());
        Actor Enemy() => me.State.FindOne(Types.PLAYER, enemy)!;
        await me.Until(() => me.Changed.Count(c => c.Actor == enemy && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Fire }) >= 3, "burning");
        Assert.NotNull(Enemy().FindOneComp(Types.TIMER, Ids.FIRE_TIMER));
        Assert.Single(me.Changed, c => c.Comp.Data is MollyAreaDamage);
        await me.Until(() => me.Game.FindAll<MollyAreaDamage>(Types.MOLLY_AREA_DAMAGE) is null, "burnt out");
        await me.Until(() => Enemy().FindOneComp(Types.TIMER, Ids.FIRE_TIMER) is null && Enemy().FindOneComp(Types.RECURRENT_TIMER, enemy) is null, "free");
    }

    [Fact]
    public async Task In_a_squad_royale_friends_help_each_other_up()
    {
        await using var rooms = new TestRooms(speed: 3);
        ScriptedPlayer me = await FightAsync(rooms, "EVT-LAMPS");
        string enemy = me.Enemies.First();
        string friendOfEnemy = me.Enemies.First(e => e != enemy && me.SquadOf(e) == me.SquadOf(enemy));
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (RoyaleMatch)((ActorRoom)room).Match!;
            match.Fallen(match.Find(enemy)!, match.Find(me.Id), PlayerHealth.Type.Bullet);
        });
        await me.Until(() => me.IsDown(enemy), "down");
        Assert.False(me.IsKilled(enemy));
        me.Walk(me.PositionOf(enemy), friendOfEnemy);
        me.Act(ActionCommandTypes.REVIVE_PLAYER, new KeyValues().PutUtf("dp", enemy), friendOfEnemy);
        await me.Until(() => !me.IsDown(enemy), "up again");
        Assert.InRange(me.HealthOf(enemy), 1, 700);
    }

    [Fact]
    public async Task Who_lies_down_is_out_when_the_last_friend_who_stood_leaves()
    {
        await using var rooms = new TestRooms(speed: 3);
        ScriptedPlayer me = await FightAsync(rooms, "EVT-LAMPS");
        string enemy = me.Enemies.First();
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (RoyaleMatch)((ActorRoom)room).Match!;
            List<Fighter> squad = [.. match.Fighters.Where(f => f.SquadId == match.Find(enemy)!.SquadId)];
            foreach (Fighter fallen in squad.Skip(1)) match.Fallen(fallen, null, PlayerHealth.Type.Bullet);
            Assert.All(squad.Skip(1), f => Assert.True(f.IsDown));
            ((ActorRoom)room).Remove(squad[0].Occupant);
            Assert.All(squad.Skip(1), f => Assert.True(f.IsOut));
        });
    }

    [Fact]
    public async Task The_storm_takes_who_stays_outside()
    {
        await using var rooms = new TestRooms(speed: 30);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        // The corner of the map is outside of all circles but the first.
        me.Walk(new Vector2(-125, -88));
        await me.Until(() => me.Changed.Exists(c => c.Actor == me.Id && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Storm }), "in the storm");
        await me.Until(() => me.IsOut(me.Id), "out");
        Assert.Contains(me.Changed, c => c.Comp.Data is StormComp { WaveNumber: 2 });
        // How long the second will shrink is known before it does.
        Assert.Contains(me.Changed, c => c.Comp is { Id: Ids.STORM_WAVE_TIMER, Data: Protocol.Rooms.Acs.Timer { TimeLeft: 0, TimeFull: 22000 } });
    }

    [LongFact]
    public async Task The_last_circle_closes_too_and_the_healthier_of_two_wins()
    {
        await using var rooms = new TestRooms(speed: 30);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        string rival = me.Enemies.First();
        var (match, _) = await OnTheServer(rooms, me);
        List<Fighter> last = [];
        await rooms.Server.VisitRoomsAsync(_ =>
        {
            last = [.. match.Fighters.Where(f => f.Id == me.Id || f.Id == rival)];
            foreach (var (i, fighter) in last.Index())
            {
                // One blow takes both.
                fighter.Health = fighter.MaxHealth = 100 - 50 * i;
                fighter.InvincibleUntil = match.Now + TimeSpan.FromMinutes(5);
                fighter.Occupant.LastSign = fighter.InvincibleUntil;
            }
        });
        StormComp? Circle() => me.Game.FindOne<StormComp>(Types.STORM);
        await me.Until(() => Circle() is { } circle && circle.WaveNumber == circle.TotalWaves, "last circle");
        var centre = new Vector2(Thousandths.ToUnits(Circle()!.CenterX), Thousandths.ToUnits(Circle()!.CenterY));
        foreach (Fighter fighter in last) me.Carry!(fighter.Id, centre);
        await me.Until(() => me.Game.FindOne<WinnerComp>(Types.WINNER) is { WinnerSquadId.Length: > 0 }, "decided");
        Assert.Equal(last[0].SquadId, me.Game.FindOne<WinnerComp>(Types.WINNER)!.WinnerSquadId);
    }

    [Theory]
    [InlineData("TDMRB", true)]
    [InlineData("QVTDM", false)]
    public async Task Outside_the_circle_it_hurts_only_where_there_is_one(string eventId, bool hurts)
    {
        await using var rooms = new TestRooms(speed: 40);
        ScriptedPlayer me = await FightAsync(rooms, eventId);
        me.SendComponent(Types.PLAYER_ISVULNERABLE, new PlayerVulnerable { isVulnerable = true });
        bool WasHurt() => me.Changed.Exists(c => c.Actor == me.Id && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Storm });
        await me.Until(() =>
        {
            me.Walk(new Vector2(Random.Shared.NextSingle(), 0));
            return me.MatchStatus != Statuses.PW_IN_MINIGAME;
        }, "over");
        Assert.Equal(hurts, WasHurt());
        // Who comes back is safe until his program says otherwise.
        Assert.Equal(!hurts, me.Me.FindOne<PlayerVulnerable>(Types.PLAYER_ISVULNERABLE)!.isVulnerable);
    }

    [Fact]
    public async Task Who_comes_back_may_land_inside_once_the_clouds_have_reached_his_tent()
    {
        await using var rooms = new TestRooms(speed: 40);
        ScriptedPlayer me = await FightAsync(rooms, "TDMRB");
        var (match, there) = await OnTheServer(rooms, me);
        there.Tally.Deaths = 1;
        await me.Until(() =>
        {
            me.Walk(new Vector2(Random.Shared.NextSingle(), 0));
            return match.SecondsFought > 72;
        }, "clouds");
        Assert.Equal((true, false), (match.IsStart(there, there.Start / 2), match.IsStart(there, -there.Start / 2)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Who_fell_in_a_bush_or_left_it_without_a_word_is_not_hidden(bool fell)
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        var (match, there) = await OnTheServer(rooms, me);
        bool IsHidden() => me.Me.FindOne<PlayerHidden>(Types.PLAYER_ISHIDDEN)!.isHidden;
        me.Walk(match.Map.Bushes[0].Area.Middle);
        me.SendComponent(Types.PLAYER_ISHIDDEN, new PlayerHidden { isHidden = true });
        await me.Until(IsHidden, "in the bush");
        if (!fell)
        {
            me.Walk(new Vector2(-125, -88));
            await me.Until(() => !IsHidden(), "seen");
            return;
        }

        await rooms.Server.VisitRoomsAsync(_ => match.Combat.Hurt(there, there.Health, null, PlayerHealth.Type.Storm));
        await me.Until(() => me.Me.FindOne<PlayerStats>(Types.PLAYER_STATS) is { totalDeath: 1, isKilled: false }, "back");
        Assert.False(IsHidden());
    }

    [Fact]
    public async Task A_box_opens_once_and_only_for_who_stands_before_it()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        KeyValues box = new KeyValues().PutUtf("id", "3").PutInt("x", 0).PutInt("y", 0).PutInt("lbt", 2);
        List<string> Opened() => me.Game.FindOne<OpenedLootBoxes>(Types.OPENED_LOOT_BOXES)!.ids;
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        await ServerHeard(me);
        Assert.Empty(Opened());

        Maps.MapLootbox there = Maps.MapLayout.Load(GameFolders.Maps, "MUMBAI_BR").Lootboxes[2];
        me.Walk(there.At);
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        await me.Until(() => Opened().Count > 0, "open");
        await ServerHeard(me);
        Assert.Equal(["3"], Opened());
        Assert.Equal(there.Tier + 2, me.State.FindAll(Types.SPAWNER).Count(s => s.Id.StartsWith("loot", StringComparison.Ordinal)));
    }

    [Fact]
    public async Task Who_is_cut_off_comes_back_into_the_running_match_as_the_same_player()
    {
        await using var rooms = new TestRooms(speed: 10);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string code = me.Settings.code;
        me.Walk(new Vector2(3, 4));
        await me.Until(() => me.PositionOf(me.Id) == new Vector2(3, 4), "there");
        me.Cut();

        ScriptedPlayer again = await rooms.SignInAsync("Ann");
        again.Join(code, joinAs: 1, again: true);
        await again.Until(() => again.State is not null, "back");
        Assert.Equal(Statuses.PW_IN_MINIGAME, again.MatchStatus);
        Assert.Equal(new Vector2(3, 4), again.PositionOf(again.Id));
        Assert.False(again.Me.FindOne<DisconnectedData>(Types.DISCONNECTED)!.isDisconnected);
        await again.Until(() => again.MyBots.Count() == 7, "playing its bots again");
        Assert.Contains(again.Changed, c => c.Comp.Id == Ids.CUSTOM_DATA_MATCH_REJOIN);

        ScriptedPlayer stranger = await rooms.SignInAsync("Eve");
        stranger.Join(code, joinAs: 1, again: true);
        await stranger.Until(() => stranger.JoinError != ErrorCode.NONE, "refused");
        Assert.Equal(ErrorCode.GAME_ALREADY_STARTED, stranger.JoinError);
    }

    [Fact]
    public async Task Bots_move_to_a_program_that_is_not_minimised()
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
    public async Task Who_is_out_comes_back_as_another_hero_of_his_own_with_the_numbers_of_his_account()
    {
        await using var rooms = new TestRooms(speed: 5);
        rooms.Accounts.Owned.AddRange(["IGS-1-2", "IGS-3-4"]);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        Protocol.Rooms.Hero Hero() => me.Me.FindOne<Protocol.Rooms.Hero>(Types.HERO)!;
        void Choose(string id) => me.SendComponent(Types.HERO, new Protocol.Rooms.Hero { heroAvatarId = id, health = 9999 });
        List<int> Offers() => [.. me.Changed.Where(c => c.Comp.Id == Types.HERO_SWAP_TIMER).Select(c => ((Protocol.Rooms.Acs.Timer)c.Comp.Data!).TimeFull)];
        int Deaths() => me.Me.FindOne<PlayerStats>(Types.PLAYER_STATS)!.totalDeath;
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

        // Not while he stands, and no hero that he lacks.
        Choose("IGS-3-4");
        await FallAndReturn(() => Choose("IGS-2-1"));
        Assert.Equal("IGS-1-2", Hero().heroAvatarId);

        await FallAndReturn(() =>
        {
            me.Act(ActionCommandTypes.BROWSE_HEROES, new KeyValues());
            Choose("IGS-3-10");
        });
        Assert.Equal(("IGS-3-4", 1350, 1350), (Hero().heroAvatarId, Hero().health, me.HealthOf(me.Id)));
        Assert.Equal("WPN-3-1", me.Me.FindOne<HeroWeapon>(Types.WEAPON, "0")!.Id);
        Assert.Null(me.Me.FindOne<HeroWeapon>(Types.WEAPON, "1"));
        Assert.Equal([4000, 8000], Offers().Distinct());
    }

    static async Task<ScriptedPlayer> FightAsync(TestRooms rooms, string eventId)
    {
        ScriptedPlayer me = await rooms.SignInAsync("Ann");
        me.QuickPlay(eventId);
        await me.Until(() => me.RoomStatus == Statuses.IN_PROGRESS, "in the match");
        me.Walk(me.PositionOf(me.Id));
        await me.Until(() => me.MatchStatus == Statuses.PW_IN_MINIGAME, "fighting");
        return me;
    }

    static async Task<(ShooterMatch Match, Fighter There)> OnTheServer(TestRooms rooms, ScriptedPlayer player)
    {
        ShooterMatch match = null!;
        await rooms.Server.VisitRoomsAsync(room => match = (ShooterMatch)((ActorRoom)room).Match!);
        return (match, match.Find(player.Id)!);
    }

    /// <summary>Everything sent so far has been answered: a chat line comes back after it.</summary>
    static async Task ServerHeard(ScriptedPlayer me)
    {
        int lines = me.Heard.Count(c => c == AcsContract.CHAT);
        me.Send(AcsContract.CHAT_SENDER, new KeyValues().PutUtf("msg", "hello"));
        await me.Until(() => me.Heard.Count(c => c == AcsContract.CHAT) > lines, "answered");
    }
}
