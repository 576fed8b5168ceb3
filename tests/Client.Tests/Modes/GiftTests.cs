/*
 * Tests power-ups, loot, boxes and bushes by writing actors and their components straight into a
 * room state that the client reads, then letting game time pass and looking at the resulting
 * nodes. Add and Set fill that state, and AddLoot also raises the event with which a room reports
 * a new actor. Data has to be in place before an object is initialised or an event is raised. The
 * tests of rules hand JSON to MatchRules instead, whose rules are shared by everything, so they
 * take them back before they assert.
 */
using System.Numerics;
using Arena;
using Engine;
using Rules;
using PowerUpSlotSystem;
using Protocol;
using Protocol.Rooms;
using Tarsel;
using ThrowableWeaponSystem;
using VelMora.Core;
using Timer = Protocol.Rooms.Acs.Timer;

namespace Client.Tests;

/// <summary>Tests power-ups, loot and other objects on a map, and the rules that the server sends.</summary>
public sealed class GiftTests : IDisposable
{
    /// <summary>
    /// Field initialisers run before the constructor's body, so the game is already there when the
    /// constructor uses it. The test framework creates a new instance for each test case, which
    /// therefore starts with an empty room.
    /// </summary>
    readonly TestGame mGame = TestGame.BeforeTest();
    readonly State mRoom = new();

    public GiftTests()
    {
        LocalStorage.InitializeProvider();
        GameManager.GetInstance().GameData.State = mRoom;
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>The loot starts at (1, 2) and flies towards the top of the map.</summary>
    [Theory]
    [InlineData("lb", null, 4.5f)] // from a box
    [InlineData("lt", null, 3)] // from a knocked-out player
    [InlineData("lb", 3.2f, 2.7f)] // stopped by a wall
    public void Loot_flies_as_far_as_its_tag_says_and_is_taken_only_after_it_has_landed(string tag, float? wall, float lands)
    {
        // The drops have to exist before AddLoot raises its event, or nothing would be there to
        // respond to it.
        MakeDrops();
        if (wall is { } y)
        {
            // The block is one unit high and its middle is half a unit above y, so its lower edge
            // is exactly at y. With 3.2 the loot has to stop at 2.7, half a unit before the wall,
            // instead of flying on to 4.5.
            var block = new Node("Wall") { Layer = "World", Position = new(1, y + 0.5f) };
            block.Add<BoxCollider>().Size = Vector2.One;
        }
        App.Advance(0.1f);
        var loot = AddLoot(tag);
        // The room may report the same loot twice.
        EventManager.TriggerEvent(new ActorAddedEventArgs { ActorAdded = loot });

        // Single also proves that the repeated event has not made a second power-up.
        var powerUp = Assert.Single(Scenes.FindAll<PickablePowerUp_MP>());
        App.Advance(1);
        Assert.False(powerUp.Pickable);
        App.Advance(0.5f);
        Assert.True(powerUp.Pickable);
        Assert.InRange(Vector2.Distance(powerUp.Node.WorldPosition, new(1, lands)), 0, 0.05f);
    }

    [Fact]
    public void Loot_that_is_removed_in_mid_air_returns_to_its_pool()
    {
        MakeDrops();
        App.Advance(0.1f);
        var loot = AddLoot("lb");
        var powerUp = Scenes.Find<PickablePowerUp_MP>()!;
        // Loot from a box is still flying after a whole second, so this is in mid-air. The two
        // seconds after the removal last beyond the usual landing, which must not make the
        // power-up pickable after all.
        App.Advance(0.6f);
        EventManager.TriggerEvent(new ActorRemovedEventArgs { ActorRemoved = loot });
        App.Advance(2);
        Assert.True(powerUp is { Pickable: false, Node.Active: false });
    }

    [Fact]
    public void A_spawner_counts_down_to_its_next_power_up_which_blinks_before_it_changes()
    {
        var place = Add(Types.SPAWNER, "1");
        var spawner = new PowerUpSpawner();
        Set(place, Types.POWERUP_SPAWNER, spawner);
        Set(place, Types.TIMER, new Timer { TimeLeft = 2800, TimeFull = 10000 }, Ids.SPAWN_COOL_DOWN_TIMER);
        var pad = Content.Get<Template>("PadGift")!.Make();
        var powerUp = pad.Get<BasePickablePowerUp_MP>()!;
        powerUp.InitBasePowerUp("1");
        App.Advance(0.1f);
        // Of the 2800 milliseconds, about 2700 are left, and the label shows whole seconds rounded
        // down: "2".
        Assert.Equal(("2", false), (pad.Find("Wait")!.Get<Label>()!.Text, powerUp.Pickable));

        int blinkTime = GameSettingsManager.ConfigDetails.PowerUpRefreshBlinkTime;
        place.Comps.Remove(Types.TIMER);
        // The component already holds this object, so changing it here changes the room's data
        // without another Set.
        spawner.powerUpType = Powerup.SHIELD;
        // The timer runs two seconds longer than the blinking, so the power-up has to be steady
        // for those two seconds. The first check ends at 1.8, just before the blinking starts.
        Set(place, Types.TIMER, new Timer { TimeLeft = 1000 * (blinkTime + 2), TimeFull = 20000 }, Ids.POWER_SPAWNER_REFRESH_TIME);
        powerUp.InitBasePowerUp("1");
        Assert.True(StaysVisibleFor(1.8f));
        Assert.Equal(("", true), (pad.Find("Wait")!.Get<Label>()!.Text, powerUp.Pickable));
        // This span goes on to blinkTime + 2.3 seconds, which is past the end of the timer at
        // blinkTime + 2. The next check thus begins when the blinking should be over.
        Assert.False(StaysVisibleFor(blinkTime + 0.5f));
        Assert.True(StaysVisibleFor(1));

        // Lets the game run for this time, and returns whether the power-up was always visible.
        bool StaysVisibleFor(float seconds)
        {
            const float kMoment = 0.05f;
            bool wasAlwaysVisible = true;
            // Time passes in small steps because one long step would show only the final state and
            // miss the blinking.
            for (int moment = 0; moment < (int)(seconds / kMoment); moment++)
            {
                App.Advance(kMoment);
                bool isVisible = pad.Find("Shield") is { IsActive: true, WorldScale.X: > 0 };
                // There is no early return: the whole time has to pass, since the next check
                // counts on starting where this one ends.
                if (!isVisible) wasAlwaysVisible = false;
            }
            return wasAlwaysVisible;
        }
    }

    [Theory]
    [InlineData(LootBoxZone.LootBoxTier.BRONZE, "1", "loot_bronze")]
    [InlineData(LootBoxZone.LootBoxTier.SILVER, "1", "loot_silver")]
    [InlineData(LootBoxZone.LootBoxTier.GOLD, "2", "loot_gold_open")]
    public void A_box_looks_like_its_tier_and_is_open_if_it_was_opened_before_the_player_joined(LootBoxZone.LootBoxTier tier, string id, string picture)
    {
        // Only box "2" is listed as opened, so the cases with id "1" must stay closed.
        Set(Add(Types.GAME, "g"), Types.OPENED_LOOT_BOXES, new OpenedLootBoxes { ids = ["2"] });
        // The actors were written directly into the state, so the cache is computed again before
        // the box looks anything up.
        mRoom.ReComputeCache("me");
        var box = Content.Get<Template>("LootBox")!.Make();
        var zone = box.Get<LootBoxZone>()!;
        zone.lootBoxType = tier;
        zone.Initialise(id);
        App.Advance(1);
        Assert.EndsWith(picture, box.Find("Picture")!.Get<Image>()!.Sprite!.Name, StringComparison.Ordinal);
        bool isClosed = id != "2";
        Assert.Equal(isClosed, zone.Activable);
        Assert.Equal(isClosed, box.Find("Solid")!.Get<Collider>()!.Enabled);
    }

    [Fact]
    public void A_box_is_transparent_only_while_the_local_player_stands_behind_it()
    {
        var map = new Node("Map").Add<MapView>();
        var box = Content.Get<Template>("LootBox")!.Make(map.Node);
        map.Me = new Node("Me");
        // The box stands at 0 and a larger y is farther behind it. So -0.5 is in front, 0.9 is
        // hidden by the box, and 5 is too far behind to be covered.
        Assert.Equal(1, AlphaWithPlayerAt(-0.5f));
        Assert.Equal(0.45f, AlphaWithPlayerAt(0.9f));
        Assert.Equal(1, AlphaWithPlayerAt(5));

        float AlphaWithPlayerAt(float y)
        {
            map.Me.Position = new(0, y);
            App.Advance(0.5f);
            return box.Find("Picture")!.Get<Image>()!.Alpha;
        }
    }

    [Fact]
    public void Objects_close_in_front_of_the_local_player_are_transparent()
    {
        var map = new Node("Map");
        var square = new MapSquare(map, glows: false) { IsWanted = true };
        square.Add(new() { Art = "market/bush_tall" }, bush: null);
        square.ShowOrHide();
        var picture = map.GetBelow<StandingPicture>()!;
        float edge = picture.Bounds.X + picture.Bounds.Width;
        // Once transparent, the picture stays so until the player is a little farther away. Otherwise it would flicker with the recoil of their shots.
        Assert.Equal(1, AlphaWithPlayerAt(0.6f));
        // The picture fades somewhere between 0.6 and 0.3 on the way in, and returns between 0.6
        // and 0.8 on the way out. That is why 0.6 is checked twice with different results, and why
        // the order of these calls matters.
        Assert.Equal(0.45f, AlphaWithPlayerAt(0.3f));
        Assert.Equal(0.45f, AlphaWithPlayerAt(0.6f));
        Assert.Equal(1, AlphaWithPlayerAt(0.8f));

        float AlphaWithPlayerAt(float distanceFromEdge)
        {
            for (int i = 0; i < 10; i++)
            {
                square.Reveal(new(edge + distanceFromEdge, 0.5f), hiding: null);
                App.Advance(0.1f);
            }
            return picture.Alpha;
        }
    }

    [Fact]
    public void After_the_game_was_killed_the_power_up_slots_are_as_full_as_before()
    {
        var me = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        me.mainPlayer = true;
        Dictionary<string, int> before = new() { [Powerup.HEALTH] = 1, [Powerup.SPEED] = 2, [Powerup.GRENADE] = 3 };
        Assert.Equal([1, 2, 3], CountsAfterJoining(rejoined: false, slot => slot.SetSlotCount(before[slot.Id])));
        // Reads the saved data again, as after a restart.
        LocalStorage.InitializeProvider();
        // Nothing is filled this time, so the counts can only come from the saved data.
        Assert.Equal([1, 2, 3], CountsAfterJoining(rejoined: true, _ => { }));

        List<int> CountsAfterJoining(bool rejoined, Action<PowerUpSlot> fill)
        {
            List<int> counts = [];
            me.InitHealthPowerUpSlot(rejoined);
            me.InitSpeedPowerUpSlot(rejoined);
            me.InitGrenadePowerUpSlot(rejoined);
            foreach (string type in (string[])[Powerup.HEALTH, Powerup.SPEED, Powerup.GRENADE])
            {
                var slot = me.SlotOf(type)!;
                fill(slot);
                counts.Add(slot.CurrentCount);
            }
            return counts;
        }
    }

    [Fact]
    public void The_upgrade_for_longer_power_ups_also_works_in_a_battle_royale()
    {
        var me = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        // The slot takes its duration from the hero of this player, so both have to be set before
        // the slot is initialised.
        me.Player = Add(Types.PLAYER, "me");
        // Despite its name, this is how long power-ups last, in milliseconds.
        Set(me.Player, Types.HERO, new Hero { powerUpCooldownTimer = 13000 });
        me.InitSpeedPowerUpSlot(rejoined: false);
        Assert.Equal(13000, me.speedPowerUpSlot!.PowerUpTimer.TimeFull);
    }

    [Theory]
    [InlineData("""{"walk": {"speed": 3}, "keepSeat": {"lobby": 7}}""", 3, 7)]
    [InlineData("""{"walk": {"speed": "fast"}}""", 6, 30)]
    [InlineData("""{"walk": {"speed": 3}, "walk": {"speed": 4}}""", 6, 30)]
    [InlineData("""{"walk": null}""", 6, 30)]
    public void Rules_that_the_server_does_not_send_or_that_cannot_be_read_keep_the_clients_values(string json, float speed, double keeps)
    {
        MatchRules.SetServerRules(new KeyValues(capacity: 1).PutUtf("lobby", json));
        LobbyRules rules = MatchRules.Of<LobbyRules>();
        // Empty rules bring back the client's own values, to compare with. The rules under test
        // have to be fetched before this.
        MatchRules.SetServerRules(new KeyValues());
        LobbyRules own = MatchRules.Of<LobbyRules>();
        Assert.Equal((speed, keeps), (rules.Walk.Speed, rules.KeepSeat.Lobby));
        Assert.Equal((own.KeepSeat.Match, own.Line), (rules.KeepSeat.Match, rules.Line));
    }

    [Fact]
    public void Power_ups_that_the_servers_rules_leave_out_still_work_but_have_no_weight()
    {
        var own = MatchRules.Of<ShooterRules>().PowerUps[Powerup.GRENADE];
        MatchRules.SetServerRules(new KeyValues(capacity: 2).PutUtf("shooter", """{"powerUps": {}}""").PutUtf("rumble", """{"powerUpWeights": {}}"""));
        var powerUps = MatchRules.Of<ShooterRules>().PowerUps;
        var weights = MatchRules.Of<TeamRules>().PowerUpWeights;
        MatchRules.SetServerRules(new KeyValues());
        // The two empty objects have different effects: a missing power-up falls back to the
        // client's entry, while missing weights stay missing.
        Assert.Equal(own, powerUps[Powerup.GRENADE]);
        Assert.Empty(weights);
    }

    [Fact]
    public void Power_ups_slots_and_throws_follow_the_rules_that_the_room_has_sent()
    {
        // Replace does nothing if its text isn't found. When these numbers or their spacing change
        // in the shooter rules, the texts here must change too, or the checks below will fail.
        string rules = MatchRules.TextOf("shooter")
            .Replace("\"pickDistance\": 0.8", "\"pickDistance\": 2", StringComparison.Ordinal)
            .Replace("\"active\": 3, \"cooldown\": 1", "\"active\": 4, \"cooldown\": 6", StringComparison.Ordinal)
            .Replace("\"radius\": 3.0, \"edgeShare\": 0.5, \"range\": 10", "\"radius\": 5, \"edgeShare\": 0.5, \"range\": 14", StringComparison.Ordinal);
        MatchRules.SetRoomRules(new KeyValues(capacity: 1).PutUtf("shooter", rules));

        var powerUp = Content.Get<Template>("LootGift")!.Make().Get<PickablePowerUp_MP>()!;
        powerUp.Initialise("1");
        var me = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        me.InitHealthPowerUpSlot(rejoined: false);
        var throws = Content.Get<Template>("GrenadeThrower")!.Make().Get<ThrowableProjectileWeapon>()!.GetProjectileConfigData();
        // Everything above has already taken its values from the room's rules, so they can be
        // cleared before the checks.
        MatchRules.ClearRoomRules();

        Assert.Equal(2, powerUp.Node.Get<CircleCollider>()!.Radius);
        // The rules count in seconds and the timers in milliseconds: 4 and 6 become 4000 and 6000.
        Assert.Equal((4000, 6000), (me.healthPowerUpSlot!.PowerUpTimer.TimeFull, me.healthPowerUpSlot.CoolDownTimer.TimeFull));
        Assert.Equal((14, 5), (throws.MaximumRange, throws.AreaOfEffectRange));
    }

    [Fact]
    public void A_grenade_thrown_by_a_bot_of_another_client_is_removed_from_the_bots_slot()
    {
        var bot = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        bot.Character.PlayerId = Add(Types.PLAYER, "bot1").Id;
        bot.InitGrenadePowerUpSlot(rejoined: false);
        bot.grenadePowerupSlot!.SetSlotCount(2);
        // The event is handed directly to the bot's thrower. Its PlayerId matches the bot's, so
        // one of the two grenades is used up.
        bot.Thrower!.ListenToEvents(sender: "", new GrenadeThrowEvent { GrenadeThrow = new GrenadeThrow { PlayerId = "bot1" } });
        Assert.Equal(1, bot.grenadePowerupSlot.CurrentCount);
    }

    static void MakeDrops() => Content.Get<Template>("LootDrops")!.Make();

    Actor AddLoot(string tag)
    {
        var loot = Add(Types.SPAWNER, "loot1");
        Set(loot, Types.POWERUP_SPAWNER, new PowerUpSpawner { powerUpType = Powerup.HEALTH });
        Set(loot, Types.TAG, new TagData { tagId = tag });
        // Positions are in thousandths of a unit, so this is (1, 2). The angle of 90 degrees
        // points along y, to the top of the map.
        Set(loot, Types.CENTER, new Center { x = 1000, y = 2000, angle = 90 });
        EventManager.TriggerEvent(new ActorAddedEventArgs { ActorAdded = loot });
        return loot;
    }

    /// <summary>
    /// Replaces all actors of this type, so a test can have only one of each type at a time.
    /// </summary>
    Actor Add(string type, string id)
    {
        var actor = new Actor { Type = type, Id = new(id) };
        mRoom.Actors[type] = new() { [id] = actor };
        return actor;
    }

    /// <summary>
    /// Replaces all components of this type on the actor. Without an id, the component gets the
    /// actor's own; timers need one that tells which timer they are.
    /// </summary>
    static void Set(Actor actor, string type, CompData data, string? id = null) =>
        actor.Comps[type] = new() { [id ?? actor.Id] = new Comp { Type = type, Id = id ?? actor.Id, Data = data } };
}
