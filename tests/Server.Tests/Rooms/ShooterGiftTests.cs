using System.Numerics;
using Protocol;
using Protocol.Rooms;
using Server.Rooms;
using Server.Rooms.Shooter;
using static Server.Tests.Rooms.Fights;

namespace Server.Tests.Rooms;

/// <summary>Tests power-ups, loot boxes and burning ground.</summary>
public class ShooterGiftTests
{
    /// <summary>Id of a hero whose super weapon sets the ground on fire.</summary>
    const string kFireHero = "IGS-5";

    [Fact]
    public async Task A_power_up_can_be_taken_only_from_nearby_works_once_and_appears_again()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string TypeAt(string place) => me.State.FindOne(Types.SPAWNER, place)?.FindOne<PowerUpSpawner>(Types.POWERUP_SPAWNER)?.powerUpType ?? "";
        EquippedPowerUpV2 Held() => me.Me.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO)!;
        string[] places = ["1", "2", "3", "4"];
        await me.Until(() => Array.Exists(places, p => TypeAt(p).Length > 0), "offered a power-up");
        string place = places.First(p => TypeAt(p).Length > 0);
        string type = TypeAt(place);

        me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place });
        await ServerHeard(me);
        Assert.Equal("", Held().powerUpType);

        Maps.MapLayout map = Maps.MapLayout.Load(GameFolders.Maps, "PUMBLE_WAR");
        me.Walk(map.Powerups[int.Parse(place, System.Globalization.CultureInfo.InvariantCulture) - 1].At);
        me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place });
        await me.Until(() => me.Changed.Exists(c => c.Comp.Data is EquippedPowerUpV2 e && e.powerUpType == type), "taken");
        Assert.Equal("", TypeAt(place));
        // A charge for the super weapon is used at once.
        if (type != Powerup.SUPERWEAPON)
            me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = place, powerUpType = type, isActivated = true });
        await me.Until(() => me.Changed.Exists(c => c.Comp.Data is EquippedPowerUpV2 { isActivated: true }), "used");
        await me.Until(() => Held().powerUpType.Length == 0, "used up");
        await me.Until(() => TypeAt(place).Length > 0, "offered another power-up");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Only_a_test_server_gives_out_power_ups_by_command(bool isForTests)
    {
        await using var rooms = new TestRooms(speed: 20, gifts: Powerup.SHIELD, takesTestActions: isForTests);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        EquippedPowerUpV2 Held() => me.Me.FindOne<EquippedPowerUpV2>(Types.EQUIPPED_POWER_UP_INFO)!;
        // Asks for the power-up at place 3, however far away that is.
        me.Act(ActionCommandTypes.EQUIP_POWER_UP, new KeyValues().PutUtf("psi", "3"));
        await ServerHeard(me);
        Assert.Equal(isForTests ? Powerup.SHIELD : "", Held().powerUpType);
        // In team matches, the slot doesn't matter.
        me.Act(ActionCommandTypes.ACTIVATE_POWER_UP, new KeyValues().PutUtf("si", "4"));
        await ServerHeard(me);
        Assert.Equal(isForTests, Held().isActivated);
    }

    [Theory]
    [InlineData(Powerup.AMMO, 1)]
    [InlineData(Powerup.SPEED, 1)]
    [InlineData(Powerup.HEALTH, 0)]
    public async Task In_a_battle_royale_a_power_up_whose_use_is_not_reported_counts_as_used_when_taken(string type, int used)
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            match.PowerUps.Ask(ann, DropFor(match, ann, type));
            Assert.Equal((1, used), (ann.Tally.PowerUpsTaken, ann.Tally.PowerUpsUsed));
        });
    }

    [Fact]
    public async Task A_player_with_a_charged_super_weapon_cannot_take_another_charge()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            float full = ann.Hero.Weapons[0].RequiredPower;
            ann.Power = full;
            EquippedPowerUpV2 request = DropFor(match, ann, Powerup.SUPERWEAPON);
            match.PowerUps.Ask(ann, request);
            Assert.Equal(0, ann.Tally.PowerUpsTaken);
            ann.Power = 0;
            match.PowerUps.Ask(ann, request);
            Assert.Equal((1, full), (ann.Tally.PowerUpsTaken, ann.Power));
        });
    }

    /// <summary>Each power-up is used twice, since the second one must have the same effect.</summary>
    [Theory]
    [InlineData(Powerup.HEALTH)]
    [InlineData(Powerup.SHIELD)]
    [InlineData(Powerup.SPEED)]
    [InlineData(Powerup.AMMO)]
    [InlineData(Powerup.SUPERWEAPON)]
    [InlineData(Powerup.MUSHROOM)]
    [InlineData(Powerup.EXTRA_LIFE)]
    [InlineData(Powerup.GRENADE)]
    public void Each_power_up_works_for_its_configured_time_and_leaves_nothing_changed(string type)
    {
        var staged = new StagedFight("QVTDM");
        ShooterMatch match = staged.Match;
        Fighter ann = match.Fighters[0];
        ShooterRules.PowerUpRules gift = match.Rules.PowerUps[type];
        double seconds = gift.Active;
        // Some types work longer for heroes with a longer power-up time.
        if (match.Rules.ActiveTimeFromHero.Contains(type)) seconds *= ann.Hero.PowerUpMs / match.Rules.HeroTimeBase;
        for (int time = 1; time <= 2; time++)
        {
            ann.Health = ann.MaxHealth / 2;
            ann.Power = 0;
            ann.InvincibleUntil = default;
            int lives = ann.Lives;
            var before = ValuesToRestore();
            TakeAndUse(DropFor(match, ann, type));
            DateTimeOffset since = match.Now;
            bool hasEffect = type switch
            {
                Powerup.HEALTH => ann.HealsPerSecond > 0,
                Powerup.SHIELD => AbsorbsHit(),
                Powerup.SPEED => match.PowerUps.HasSpeedPowerUp(ann),
                Powerup.AMMO => ann.Actor.FindOne<PowerUpData>(Types.PLAYER_POWERDATA)!.ammoCount == gift.Magazines,
                Powerup.SUPERWEAPON => ann.Power == ann.Hero.Weapons[0].RequiredPower,
                Powerup.MUSHROOM => ann.MaxHealth == (int)(ann.Hero.Health * gift.HealthTimes),
                Powerup.EXTRA_LIFE => ann.Lives == lives + gift.Lives,
                // The grenade is ready to be thrown. Since Ann never throws it, it is lost after a while.
                _ => ann.PowerUp.ChargesOf(type) == 1,
            };
            Assert.True(hasEffect, $"no effect at time {time}");
            staged.Until(() => ann.PowerUp.Type.Length == 0 && ann.HealsPerSecond == 0);
            if (type == Powerup.HEALTH)
            {
                // Rounding may cost one point.
                int healed = (int)(ann.MaxHealth * (0.5 + gift.Heals)) - 1;
                Assert.InRange(ann.Health, Math.Min(ann.MaxHealth, healed), ann.MaxHealth);
            }
            // No shield is left: one point of damage costs one point of health.
            Assert.Equal(1, Hurt(1));
            if (seconds > 0) Assert.Equal(seconds, (match.Now - since).TotalSeconds, 0.1);
            Assert.Equal(before, ValuesToRestore());
            // The next one can't be taken before the cooldown is over.
            if (gift.Cooldown > 0) match.PowerUps.Ask(ann, DropFor(match, ann, type));
            Assert.Equal("", ann.PowerUp.Type);
            staged.Until(() => match.Now >= ann.PowerUp.ReadyAt);
        }

        // The first request takes the power-up, and the second one uses it.
        void TakeAndUse(EquippedPowerUpV2 request)
        {
            match.PowerUps.Ask(ann, request);
            request.isActivated = true;
            match.PowerUps.Ask(ann, request);
        }

        // Hits Ann with half of what a shield absorbs. That must cost her no health, and leave the rest of the shield.
        bool AbsorbsHit()
        {
            int damage = gift.Absorbs / 2;
            int lostHealth = Hurt(damage);
            return lostHealth == 0 && ann.PowerUp.Shield == gift.Absorbs - damage;
        }

        // Hurts Ann, and returns how much health that has cost her.
        int Hurt(int damage)
        {
            int before = ann.Health;
            match.Combat.Hurt(ann, damage, by: null, PlayerHealth.Type.Bullet);
            return before - ann.Health;
        }

        // Returns the values that must be the same after a power-up as before it.
        (int, bool, int, bool, double, int) ValuesToRestore() => (ann.MaxHealth, ann.Health <= ann.MaxHealth, ann.PowerUp.Shield,
            match.PowerUps.HasSpeedPowerUp(ann), ann.HealsPerSecond, ann.PowerUp.ChargesOf(type));
    }

    [Theory]
    [InlineData(0.1, 0)]
    [InlineData(5, 1)]
    public async Task Running_too_fast_uses_up_a_speed_power_up_only_on_a_good_connection(double silence, int left)
    {
        const double kLastRegularMessage = 3.3; // seconds from now
        await using var rooms = new TestRooms(speed: 20, prepare: TestRooms.WithGoodLines);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            ann.PowerUp.Charges[Powerup.SPEED] = 1;
            MakeConnectionGood();
            // A silence of 0.1 seconds changes nothing. After one of 5 seconds, the connection is no longer good.
            ReceiveMessageIn(kLastRegularMessage + silence);
            // Across the middle of the map, so that the place isn't outside it.
            Vector2 tooFar = ann.Position - Vector2.Normalize(ann.Position) * 100;
            Assert.NotEqual(tooFar, match.Follow(sender: ann.Occupant, actor: ann.Occupant, from: ann.Position, to: tooFar));
            Assert.Equal(left, ann.PowerUp.ChargesOf(Powerup.SPEED));

            // Lets messages arrive at regular intervals of over a second. After a shorter interval, an earlier, longer gap would still count.
            void MakeConnectionGood()
            {
                foreach (double at in new[] { 1.1, 2.2, kLastRegularMessage }) ReceiveMessageIn(at);
            }

            void ReceiveMessageIn(double seconds) => ann.Occupant.Visitor!.Gaps.MessageReceived(match.Now + TimeSpan.FromSeconds(seconds));
        });
    }

    /// <summary>Drops a power-up at a fighter's feet, and returns the request to take it.</summary>
    static EquippedPowerUpV2 DropFor(ShooterMatch match, Fighter fighter, string type)
    {
        HashSet<string> before = [.. match.State.All(Types.SPAWNER).Select(spawner => spawner.Id)];
        match.Gifts.Drop(type, tag: "lt", from: fighter.Position, angle: 0, at: fighter.Position, stays: 60);
        return new() { powerUpSpawnId = match.State.All(Types.SPAWNER).Single(spawner => !before.Contains(spawner.Id)).Id };
    }

    [Fact]
    public async Task A_health_power_up_used_at_the_moment_of_a_fall_is_gone_on_server_and_client()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            ann.PowerUp.Charges[Powerup.HEALTH] = 2;
            ann.IsDown = true;
            ann.HealsPerSecond = 0;
            match.PowerUps.HealFromSlot(ann, isHealing: true);
            Assert.Equal((1, 0), (ann.PowerUp.ChargesOf(Powerup.HEALTH), ann.HealsPerSecond));
        });
    }

    [Fact]
    public async Task A_grenade_hurts_all_enemies_around_it_once_and_no_mate()
    {
        const int kDamage = 380, kRadius = 3;
        await using var rooms = new TestRooms(speed: 20, gifts: Powerup.GRENADE);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        KeyValues Landing(Vector2 at) =>
            new KeyValues().PutInt("x", Thousandths.From(at.X)).PutInt("y", Thousandths.From(at.Y)).PutInt("r", Thousandths.From(kRadius));
        List<string> enemies = [.. me.Enemies];
        // Without a grenade, a reported explosion does nothing.
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(me.PositionOf(enemies[0])));
        await ServerHeard(me);
        int fullHealth = me.State.FindOne(Types.PLAYER, enemies[0])!.FindOne<Protocol.Rooms.Hero>(Types.HERO)!.health;
        Assert.Equal(fullHealth, me.HealthOf(enemies[0]));

        Maps.MapPowerup place = Maps.MapLayout.Load(GameFolders.Maps, "PUMBLE_WAR").Powerups[0];
        me.Walk(place.At);
        // The power-up may not have appeared yet, so the player asks until it is there.
        await me.Until(() =>
        {
            me.SendComponent(Types.EQUIPPED_POWER_UP_INFO, new EquippedPowerUpV2 { powerUpSpawnId = "1" });
            return me.Me.FindOne<PowerUpEquipped>(Types.POWER_UP_EQUIPPED)!.isPowerUpEquipped;
        }, "armed");
        Vector2 there = me.PositionOf(enemies[0]);
        int[] before = [.. enemies.Select(me.HealthOf)];
        int[] expected = [.. enemies.Zip(before, HealthAfterHit)];
        string mate = me.MyBots.First(bot => me.SquadOf(bot) == me.Squad);
        (int, int) ours = (me.HealthOf(mate), me.HealthOf(me.Id));
        me.Walk(there, bot: mate);
        me.Walk(there + Vector2.One);
        await me.Until(() => Vector2.Distance(me.PositionOf(me.Id), there) < 2 && me.PositionOf(mate) == there, "near");
        // An explosion before the throw, one out of reach, and then the real one, reported twice.
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        // The throw has only a direction. Where the grenade lands is reported by the explosion.
        me.Act(ActionCommandTypes.THROW_GRENADE, new KeyValues().PutInt("x", 100).PutInt("y", 100));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there + new Vector2(0, 30)));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        me.Act(ActionCommandTypes.GRENADE_HIT, Landing(there));
        await me.Until(() => !me.Me.FindOne<PowerUpEquipped>(Types.POWER_UP_EQUIPPED)!.isPowerUpEquipped, "thrown");
        await ServerHeard(me);
        Assert.Equal(expected, enemies.Select(me.HealthOf));
        Assert.Equal(before[0] - kDamage, me.HealthOf(enemies[0]));
        Assert.Equal(ours, (me.HealthOf(mate), me.HealthOf(me.Id)));

        // At the edge of the explosion, the damage is half of that in the middle.
        int HealthAfterHit(string enemy, int health)
        {
            float distance = Vector2.Distance(there, me.PositionOf(enemy));
            if (distance > kRadius) return health;
            return health - (int)(kDamage * (1 - 0.5 * distance / kRadius));
        }
    }

    [Fact]
    public async Task Burning_ground_hurts_an_enemy_who_stands_in_it_and_burns_out()
    {
        await using var rooms = new TestRooms(speed: 4);
        rooms.Accounts.Heroes["Ann"] = kFireHero;
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string enemy = me.Enemies.Last();
        KeyValues Fire() =>
            new KeyValues().PutInt("r", 3000).PutInt("x", Thousandths.From(me.PositionOf(enemy).X)).PutInt("y", Thousandths.From(me.PositionOf(enemy).Y));
        me.Walk(me.PositionOf(enemy));
        // Without a shot from the super weapon, a reported fire does nothing.
        me.Act(ActionCommandTypes.MOLLY_HIT, Fire());
        await ServerHeard(me);
        Assert.Null(me.Game.FindAll<MollyAreaDamage>(Types.MOLLY_AREA_DAMAGE));

        // Charges the super weapon, which would otherwise take several hits.
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!;
            match.Combat.Charge(ann, ann.Hero.Weapons[0].RequiredPower);
        });
        me.Walk(me.PositionOf(enemy));
        // "ty" is the slot of the weapon, here that of the super weapon.
        me.Act(ActionCommandTypes.SWITCH_WEAPON, new KeyValues().PutInt("ty", 1));
        me.Act(ActionCommandTypes.BULLET_FIRE, new WeaponAnimation().ToSFS().PutInt("ty", 1));
        // The super weapon of this hero leaves fire, not a tornado.
        me.Act(ActionCommandTypes.TORNADO_HIT, Fire());
        // The fire is reported many times, but only the first report counts.
        for (int report = 0; report < 20; report++) me.Act(ActionCommandTypes.MOLLY_HIT, Fire());
        Actor Enemy() => me.State.FindOne(Types.PLAYER, enemy)!;
        await me.Until(() => me.Changed.Count(c => c.Actor == enemy && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Fire }) >= 3, "burning");
        Assert.NotNull(Enemy().FindOneComp(Types.TIMER, Ids.FIRE_TIMER));
        Assert.Single(me.Changed, c => c.Comp.Data is MollyAreaDamage);
        // The owner of the fire stands in it too, but isn't hurt.
        Assert.DoesNotContain(me.Changed, c => c.Actor == me.Id && c.Comp.Data is PlayerHealth { UpdateReason: PlayerHealth.Type.Fire });
        await me.Until(() => me.Game.FindAll<MollyAreaDamage>(Types.MOLLY_AREA_DAMAGE) is null, "burnt out");
        await me.Until(() => Enemy().FindOneComp(Types.TIMER, Ids.FIRE_TIMER) is null && Enemy().FindOneComp(Types.RECURRENT_TIMER, enemy) is null, "free");
    }

    [Fact]
    public async Task Burning_ground_hurts_more_after_an_upgrade_of_the_super_weapon()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVTDM");
        string name = me.Enemies.First();
        me.Walk(me.PositionOf(name));
        await ServerHeard(me);
        await rooms.Server.VisitRoomsAsync(room =>
        {
            var match = (ShooterMatch)((ActorRoom)room).Match!;
            Fighter ann = match.Find(me.Id)!, enemy = match.Find(name)!;
            ann.Hero = match.Room.World.Heroes.Build(kFireHero, level: 10, skin: "");
            ann.SuperLandings = 1; // one bullet of the super weapon may still start a fire
            enemy.InvincibleUntil = default;
            int before = enemy.Health;
            match.Areas.Begin(ann, "molly", new KeyValues().PutInt("x", Thousandths.From(enemy.Position.X)).PutInt("y", Thousandths.From(enemy.Position.Y)));
            match.Areas.Step();
            // Each tick costs 45 points of health and, from a hero of level 10, 30 % more: 58. More than one tick may be due already.
            Assert.True(enemy.Health < before);
            Assert.Equal(0, (before - enemy.Health) % 58);
        });
    }

    [Theory]
    [InlineData("molly")]
    [InlineData("tornado")]
    public void Server_and_client_agree_on_which_weapons_leave_fire_or_a_tornado(string kind)
    {
        var content = new GameContent(GameFolders.Content);
        bool LeavesArea(string weapon) => File.ReadAllText(Path.Combine(GameFolders.Content, "objects", weapon + ".xml"))
            .Contains($"mArea=\"{kind.ToUpperInvariant()}\"", StringComparison.Ordinal);
        IEnumerable<string> weaponsOnClient =
            from weapon in content.Config("jsons/zor_weapons").GetProperty("weapons").EnumerateArray()
            where LeavesArea(weapon.GetProperty("wpid").GetString()!)
            select weapon.GetProperty("id").GetString()!;
        Assert.Equal(weaponsOnClient, content.Rules.Read<ShooterRules>().Areas[kind].Weapons);
    }

    [Fact]
    public async Task A_loot_box_opens_once_and_only_for_a_player_in_front_of_it()
    {
        await using var rooms = new TestRooms(speed: 20);
        ScriptedPlayer me = await FightAsync(rooms, "QVBR");
        // The server only reads the id. It knows itself where the box stands and what kind it is.
        KeyValues box = new KeyValues().PutUtf("id", "3").PutInt("x", 0).PutInt("y", 0).PutInt("lbt", 2);
        List<string> Opened() => me.Game.FindOne<OpenedLootBoxes>(Types.OPENED_LOOT_BOXES)!.ids;
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        await ServerHeard(me);
        Assert.Empty(Opened());

        // The ID of a box is its position in the list, counted from 1.
        Maps.MapLootbox there = Maps.MapLayout.Load(GameFolders.Maps, "MUMBAI_BR").Lootboxes[2];
        me.Walk(there.At);
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        me.Act(ActionCommandTypes.OPEN_LOOT_BOX, box);
        await me.Until(() => Opened().Count > 0, "open");
        await ServerHeard(me);
        Assert.Equal(["3"], Opened());
        // A bronze box contains two power-ups, a silver one three, and a golden one four.
        Assert.Equal(there.Tier + 2, me.State.FindAll(Types.SPAWNER).Count(s => s.Id.Text.StartsWith("loot", StringComparison.Ordinal)));
    }
}
