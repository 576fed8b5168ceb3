/*
 * Checks rules of the shooter modes: power-ups, aiming, grenades, map layouts, the storm,
 * spectating, squads and the HUD. Tests that need the running client hold a TestGame until they
 * end and move time on themselves, often through Pass. Tests of the room's state build actors,
 * mostly with With, and store them in GameManager's GameData.State before they make the template
 * that shows them. Plain calculations, such as the lead of a shot or the circle of the storm, are
 * called directly and need no game.
 */
using Arena;
using System.Numerics;
using Engine;
using PowerUpSlotSystem;
using Protocol;
using Protocol.Rooms;
using SkiaSharp;
using ThrowableWeaponSystem;

namespace Client.Tests;

public sealed class ShooterTests
{
    [Fact]
    public void A_power_up_slot_cools_down_between_two_power_ups()
    {
        using var game = new TestGame();
        List<bool> changes = [];
        var slot = new PowerUpSlot(id: "3", maxCount: 2, powerUpDuration: 2000, coolDownDuration: 1000, onActivated: changes.Add);
        // The slot holds two, so the third power-up is dropped and the count stays at 2.
        for (var i = 0; i < 3; i++) slot.AddToSlot();
        Assert.True(slot is { CurrentCount: 2, IsSlotFull: true });

        // The second call comes while the first power-up is still active. It reports no change and
        // uses nothing up, so the count only falls from 2 to 1.
        slot.Activate();
        slot.Activate();
        Assert.Equal([true], changes);
        Assert.Equal(1, slot.CurrentCount);
        // Just past the 2000 ms of the power-up, whose end the slot reports by itself. About 0.2
        // of the 1000 ms of cooling down are then over, so the next Activate is refused and leaves
        // the count at 1. Another 1.2 seconds complete the cool-down.
        Pass(2.2f);
        Assert.Equal([true, false], changes);
        slot.Activate();
        Assert.True(slot is { IsInCoolDown: true, CurrentCount: 1 });
        Pass(1.2f);
        slot.Activate();
        Assert.Equal([true, false, true], changes);
        Assert.True(slot.IsSlotEmpty);
    }

    /// <summary>
    /// The targets walk mainly across the line of fire, towards the shooter, and not at all.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 0, 4)]
    [InlineData(-6, 8, 3, -1)]
    [InlineData(3, -2, 0, 0)]
    public void A_shot_that_is_aimed_ahead_hits_a_target_that_walks_on(float x, float y, float walksX, float walksY)
    {
        const float speed = 12;
        Vector2 shooter = new(2, 1), target = new(x, y), walks = new(walksX, walksY);
        var (aim, time, _) = LeadingAim.GetLeadingAim(target, shooter, walks, speed);
        // The aim is relative to the shooter and only its direction counts here, because the
        // distance comes from speed and time. For the target that stands still, the way is (1,
        // -3), about 3.16 units long, which takes the bullet about 0.26 seconds.
        var bullet = shooter + Vector2.Normalize(aim) * speed * time;
        Assert.True(Vector2.Distance(bullet, target + walks * time) < 0.01f);
    }

    [Fact]
    public void Targets_faster_than_the_bullet_are_aimed_at_directly()
    {
        // The target flees at 20 from a bullet that flies at 10, so the two never meet. The result
        // is then the target itself as the meeting point, with a time of 0. The shooter stands at
        // the origin, which makes the aim equal to the target's position, too.
        Vector2 target = new(5, 0);
        var (aim, time, meetingPoint) = LeadingAim.GetLeadingAim(target, shooter: Vector2.Zero, velocity: new(20, 0), speed: 10);
        Assert.Equal((target, 0f, target), (aim, time, meetingPoint));
    }

    [Theory]
    [InlineData("MUMBAI_MAP")]
    [InlineData("PUMBLE_WAR")]
    [InlineData("RUMBLE_CITY")]
    public void A_player_who_runs_straight_towards_the_enemy_gets_out_of_the_base(string map)
    {
        // A runner whom nothing stops covers 5 * 4 = 20 units. At the end he has to be less than
        // 17 units from the middle line, on either side of it.
        const float edgeOfBase = 17, speed = 5, seconds = 4;
        using var game = new TestGame();
        var view = new Node(map).Add<MapView>();
        view.Map = map;
        // Comes from the player's own template, so that the runners get round corners as players
        // do. A change of the value there is tested here as well.
        float cornerRounding = Content.Get<Template>("ShooterPlayer")!.Make().Get<Body>()!.RoundsCorners;
        List<(Body Body, Vector2 Way)> runners = [];
        foreach (var place in view.Layout!.Spawns["SpawnPosTeam1"].Concat(view.Layout.Spawns["SpawnPosTeam2"]))
        {
            // On this layer the runners don't push each other.
            var runner = new Node($"{place}") { Position = place, Layer = "Items" };
            runner.Add<CircleCollider>().Radius = 0.42f;
            var body = runner.Add<Body>();
            body.RoundsCorners = cornerRounding;
            // The enemy is taken to be on the other side of x = 0, so those who start on the left
            // run to the right and the others to the left.
            runners.Add((body, new(place.X < 0 ? speed : -speed, 0)));
        }
        for (var i = 0; i < seconds / Clock.Step; i++)
        {
            // Set again before each step, so that a runner keeps pushing ahead whatever a
            // collision has done to his velocity.
            foreach (var (body, way) in runners) body.Velocity = way;
            App.Advance(Clock.Step);
        }
        foreach (var (body, _) in runners)
            Assert.True(MathF.Abs(body.Node.Position.X) < edgeOfBase, $"{body.Node.Name} sticks at {body.Node.Position}");
    }

    [Theory]
    [InlineData("MUMBAI_BR", false)]
    [InlineData("DELHI_BR", true)]
    public void In_a_battle_royale_players_land_in_the_area_that_the_reveal_screen_has_named(string map, bool inSquads)
    {
        using var game = new TestGame();
        var view = new Node(map).Add<MapView>();
        view.Map = map;
        Assert.All(view.Layout!.Spawns["SpawnPos_BR"], place =>
        {
            // Squads and single players have their landing places named by different methods, so
            // each map is checked with the one that fits its kind of match.
            string named = inSquads ? $"{LandingPlaces.OfSquad(place)}" : $"{LandingPlaces.OfPlayer(place)}";
            // If no area contains the place, the name below is null. That can't equal the
            // interpolated string, so a place outside the areas fails the test as well.
            var area = view.Layout.Areas.FirstOrDefault(area => area.Box.Contains(place));
            Assert.Equal(named, area?.Name);
        });
    }

    [Fact]
    public void A_spectator_of_a_shooter_match_is_a_translucent_ghost()
    {
        using var game = new TestGame();
        var figure = Content.Get<Template>("ShooterGhost")!.Make().Get<PumbleWarSpectatorScript>()!.Avatar;
        App.Advance(0.1f);
        Assert.Equal("ghost", figure.Skin);
        Assert.NotNull(figure.Node.Get<Animator>()!.Data);
        // A range instead of one value: the ghost has to be neither solid nor nearly invisible,
        // but the exact shade may change.
        Assert.InRange(figure.Alpha, 0.5f, 0.9f);
    }

    [Fact]
    public void A_spectator_follows_another_player_if_the_followed_one_leaves()
    {
        using var game = new TestGame();
        // The test keeps this dictionary, because removing an entry from it is how a player leaves
        // later on.
        Dictionary<string, Actor> players = new() { ["Mop"] = Player("Mop"), ["Banjo"] = Player("Banjo") };
        GameManager.GetInstance().GameData.State = new State { Actors = { [Types.PLAYER] = players } };
        var spectatorView = Content.Get<Template>("SpectatorView")!.Make();
        var name = spectatorView.Find("Player")!.Get<Label>()!;
        App.Advance(0.1f);
        // Begins to follow a player.
        spectatorView.Get<PumbleWarSpectatorUI>()!.UnFollowButtonOnTap();
        // The test doesn't assume which of the two is followed first. It removes whoever the label
        // names and then expects the only one left.
        string watched = name.Text;
        players.Remove(watched);
        App.Advance(0.1f);
        Assert.Equal(Assert.Single(players).Key, name.Text);

        // Components are stored by type and then by id, and the avatar uses the player's id for
        // both the key and its own Id.
        static Actor Player(string id)
        {
            var avatar = new Comp { Type = Types.AVATAR, Id = id, Data = new Protocol.Rooms.Acs.Avatar { Name = id } };
            return new() { Type = Types.PLAYER, Id = new(id), Comps = { [Types.AVATAR] = new() { [id] = avatar } } };
        }
    }

    [Fact]
    public void A_spectator_of_a_shooter_match_can_switch_between_players()
    {
        using var game = new TestGame();
        string[] names = ["Mop", "Banjo", "Plop"];
        var players = names.ToDictionary(name => name, name => With(Types.PLAYER, name, Types.AVATAR, new Protocol.Rooms.Acs.Avatar { Name = name }));
        GameManager.GetInstance().GameData.State = new State { Actors = { [Types.PLAYER] = players } };
        var spectatorView = Content.Get<Template>("SpectatorView")!.Make();
        App.Advance(0.1f);
        var view = spectatorView.Get<PumbleWarSpectatorUI>()!;
        // Each tap skips a player, because the players of this test have no characters.
        Assert.Equal("Banjo", NameAfter(view.UnFollowButtonOnTap));
        // Each tap moves two places through Mop, Banjo and Plop and wraps round at the ends. From
        // Banjo (1) it goes to 3, which is Mop (0) again, then to Plop (2), and back by two to
        // Mop.
        Assert.Equal("Mop", NameAfter(view.NextPlayerButtonOnTap));
        Assert.Equal("Plop", NameAfter(view.NextPlayerButtonOnTap));
        Assert.Equal("Mop", NameAfter(view.PrevPlayerButtonOnTap));

        string NameAfter(Action tap)
        {
            tap();
            return spectatorView.Find("Player")!.Get<Label>()!.Text;
        }
    }

    [Theory]
    [InlineData("Banjo", true)]
    [InlineData(null, false)]
    public void A_battle_royale_still_counts_as_one_of_squads_after_squad_members_have_left(string? gone, bool isOfSquads)
    {
        using var game = new TestGame();
        Actor room = With(Types.GAME, "g", Types.GENERAL_SETTINGS, new GeneralSettings { mode = GeneralSettings.QVBRId });
        // This id has to be the key of the squad in the state below, since it is what ties the
        // player to his squad.
        Actor player = With(Types.PLAYER, "Mop", Types.PLAYER_IDS, new PlayerIds { SquadId = "s1" });
        // Mop is the only one left in both cases, so the number of present members can't tell the
        // modes apart. Banjo among those who left shows that the squad once had two.
        Actor squad = With(Types.SQUAD, "s1", Types.SQUAD_COMP, new Squad { Players = ["Mop"], LeftPlayers = gone is null ? [] : [gone] });
        GameManager.GetInstance().GameData.State = new State
        {
            Actors = { [Types.PLAYER] = new() { ["Mop"] = player }, [Types.SQUAD] = new() { ["s1"] = squad } },
            Cache = new() { GameActor = room },
        };
        Assert.Equal(isOfSquads, GameManager.GetInstance().IsSquadBRGameMode());
    }

    [Fact]
    public void The_ranks_of_eliminated_squads_are_known_before_the_battle_royale_ends()
    {
        // The ids are in the order of elimination and the ranks fill up from the last: s3 went out
        // first and is third, s1 went out next and is second. Here they are ids of squads, in
        // spite of the name of the list.
        Actor room = With(Types.GAME, "g", Types.ELIMINATED_PLAYERS, new EliminatedOrder { EliminatedPlayers = ["s3", "s1"] });
        // A match begins with a result that has no winner.
        room.Comps[Types.WINNER] = new() { ["g"] = new Comp { Type = Types.WINNER, Id = "g", Data = new WinnerComp() } };
        var state = new State { Actors = { [Types.SQUAD] = [] }, Cache = new() { GameActor = room } };
        // All three squads have to be in the state, although s2 isn't in the elimination order. It
        // is the one still playing, for which the first rank is kept open.
        foreach (string id in (string[])["s1", "s2", "s3"]) state.Actors[Types.SQUAD][id] = With(Types.SQUAD, id, Types.SQUAD_COMP, new Squad());
        // The first rank stays empty until the battle royale has ended.
        Assert.Equal(["", "s1", "s3"], state.GetPlaces());
    }

    [Theory]
    [InlineData("sB", 60, 0, "YOUR TEAM IS LEADING. KEEP IT UP!")]
    [InlineData("sR", 60, 0, "YOUR TEAM IS LOSING. CATCH UP!")]
    [InlineData("sB", 0, 60, "YOUR TEAM IS LOSING. CATCH UP!")]
    [InlineData("sR", 0, 60, "YOUR TEAM IS LEADING. KEEP IT UP!")]
    public void The_leading_team_reads_that_it_leads_and_the_other_that_it_is_losing(string mine, int blue, int red, string expected)
    {
        using var game = new TestGame();
        TestGame.Boot();
        Actor me = With(Types.PLAYER, "Mop", Types.PLAYER_IDS, new PlayerIds { SquadId = mine });
        Actor blues = With(Types.SQUAD, "sB", Types.SCORE, new ScoreComp { Score = blue });
        // With 100 points needed to win the round, a score of 60 is 60 %. That is past the first
        // alert at 50 % but not the second at 80 %, so each case reads the message of the first.
        Give(Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { firstWinAlertPercent = 50, secondWinAlertPercent = 80 });
        Give(Types.TDM_ROUND_INFO, new TDMRoundInfo { roundWinScoreThreshold = 100 });
        GameManager.GetInstance().GameData.State = new State
        {
            Actors =
            {
                [Types.PLAYER] = new() { ["Mop"] = me },
                [Types.SQUAD] = new() { ["sB"] = blues, ["sR"] = With(Types.SQUAD, "sR", Types.SCORE, new ScoreComp { Score = red }) },
            },
            Cache = new() { MyPlayerActor = me },
        };
        var hud = Content.Get<Template>("ShooterHud")!.Make();
        // Called directly, as no message about the score arrives here. The HUD has to be made
        // before, and the state has to be complete by then.
        PumbleWarHUDManager.Instance!.UpdateTeamPoint();
        Assert.Equal(expected, hud.Find("SayText")!.Get<Label>()!.Text);

        // Puts the details of the round on the actor of the blue squad, also in the cases where
        // the local player belongs to the red one.
        void Give(string type, CompData data) => blues.Comps[type] = new() { ["sB"] = new Comp { Type = type, Id = "sB", Data = data } };
    }

    [Theory]
    [InlineData("sB", "common/tent_red")]
    [InlineData("sR", "common/tent_blue")]
    public void The_base_of_the_local_players_team_is_blue(string mine, string tentOfReds)
    {
        using var game = new TestGame();
        Actor me = With(Types.PLAYER, "Mop", Types.PLAYER_IDS, new PlayerIds { SquadId = mine });
        // The room tells each client to show its own team in blue, whichever squad that is.
        Actor blues = With(Types.SQUAD, "sB", Types.TEAM_DEATH_MATCH_DETAILS, new PumbleWarTDMDetails { isMyTeamBlue = true });
        GameManager.GetInstance().GameData.State = new State
        {
            Actors = { [Types.PLAYER] = new() { ["Mop"] = me }, [Types.SQUAD] = new() { ["sB"] = blues } },
            Cache = new() { MyPlayerActor = me },
        };
        // The state has to be set before this, because the colours of the layout depend on the
        // squad of the local player.
        var map = Content.Get<Template>("map_pumble_war")!.Make().Get<MapView>()!.Layout!;
        // Comparing with true also leaves out props without any art, for which the expression is
        // null.
        var tents = map.Props.Where(prop => prop.Art?.Contains("tent", StringComparison.Ordinal) == true);
        // The base of the reds lies on the right.
        Assert.Equal(tentOfReds, tents.MaxBy(prop => prop.At.X)!.Art);
    }

    [Fact]
    public void A_match_left_during_its_last_seconds_does_not_hide_the_clock_of_the_next()
    {
        using var game = new TestGame();
        TestGame.Boot();
        // TimerId has to match the key and the Id of the timer added below, which is how the
        // status refers to its clock.
        Actor room = With(Types.GAME, Ids.TDM_STATUS, Types.STATUS, new Status { CurrentStatus = Statuses.TDM_ROUND_START, TimerId = "t" });
        var clock = new Protocol.Rooms.Acs.Timer { TimeLeft = 9000, TimeFull = 180_000 };
        room.Comps[Types.TIMER] = new() { ["t"] = new Comp { Type = Types.TIMER, Id = "t", Data = clock } };
        GameManager.GetInstance().GameData.State = new State { Cache = new() { GameActor = room } };
        // Counts down from 9, like the 9000 ms that the room's clock has left.
        SpectatorPopUpScreen.Open(count: 9, step: 1);
        TestGame.Until(() => SpectatorPopUpScreen.IsCounting);
        // Closes the screen in the middle of the count. IsCounting is static, so a value that
        // stayed true would outlive this screen and reach the next match.
        UIManager.Instance.CloseScreenById(ScreenId.SpectatorPopUpScreenId.name);
        Assert.False(SpectatorPopUpScreen.IsCounting);
    }

    /// <summary>
    /// Makes an actor with a single component, whose id is the same as the actor's. Tests that need
    /// more add them to Comps afterwards, under the type and then the id.
    /// </summary>
    static Actor With(string actorType, string id, string type, CompData data) =>
        new() { Type = actorType, Id = new(id), Comps = { [type] = new() { [id] = new Comp { Type = type, Id = id, Data = data } } } };

    [Theory]
    [InlineData(6, 2, 6, 2)]
    [InlineData(-3, -4, -3, -4)]
    [InlineData(0, 30, 0, 10)]
    public void A_grenade_lands_at_the_aimed_position_or_at_its_maximum_range(float x, float y, float landsX, float landsY)
    {
        using var game = new TestGame();
        var thrower = Content.Get<Template>("GrenadeThrower")!.Make().Get<ThrowableProjectileWeapon>()!;
        // The aimed position is handed over only here. SpawnProjectile takes the starting point
        // and no target, so this call has to come first.
        thrower.VisualizePathToDropPoint(new(x, y));
        var grenade = thrower.SpawnProjectile(Vector2.Zero, projectileIndex: 0, totalProjectiles: 1, triggerObjectActivation: true)!;
        // The flight ends between 0.4 and 0.9 seconds after the throw in each case, however far
        // the grenade goes. It is then inactive, but the position of its flying part can still be
        // read.
        Pass(0.4f);
        Assert.True(grenade.Active);
        Pass(0.5f);
        Assert.False(grenade.Active);
        Assert.InRange(Vector2.Distance(grenade.Find("Flies")!.WorldPosition, new(landsX, landsY)), 0, 0.01f);
    }

    [Fact]
    public void Bullets_fly_as_far_as_the_rules_of_the_room_say()
    {
        using var game = new TestGame();
        MatchRules.SetRoomRules(new KeyValues().PutUtf("shooter", """{"weapon": {"bulletUnitsPerSecond": 0.2}}"""));
        var gun = Content.Get<Template>("ShooterGun")!.Make();
        var numbers = gun.Get<WeaponConfigurator>()!;
        // The rule of the room scales the speed: 100 * 0.2 = 20 units per second, which over a
        // lifetime of 0.5 seconds gives the expected range of 10.
        numbers.SetConfig(new() { BulletConfig = new() { Speed = 100, Lifetime = 0.5f } });
        const int ammoOfNewWeapon = -1;
        numbers.ApplyConfig(currentAmmo: ammoOfNewWeapon);
        // The rules are static and would reach other tests if they stayed. They are needed only
        // while the configuration is applied, so the shot itself can be fired without them.
        MatchRules.ClearRoomRules();
        var shot = gun.Get<ShooterWeapon>()!.SpawnProjectile(Vector2.Zero, projectileIndex: 0, totalProjectiles: 1, triggerObjectActivation: true)!;
        var bullet = shot.Get<Projectile>()!;
        Assert.Equal((10, 10), (numbers.BulletRange, bullet.Speed * bullet.Lifetime));
    }

    /// <summary>
    /// In a minute, the radius of the safe zone shrinks by 300, and its middle moves by 12.5. After a quarter of the time, 16 % of that is done.
    /// </summary>
    [Theory]
    [InlineData(60000, 400, 0)]
    [InlineData(45000, 353.125, 1.953125f)]
    [InlineData(30000, 250, 6.25f)]
    [InlineData(0, 100, 12.5f)]
    public void The_storm_starts_slowly_and_slows_down_before_it_stops(int left, double radius, float x)
    {
        // The radius loses 5 units per second, 300 in the minute, and CenterX is in thousandths of
        // a unit. With a share p of the time gone, 3p² - 2p³ of the change is done: for p = 0.25
        // that is 0.15625, so the radius is 400 - 46.875 = 353.125 and x is 12.5 * 0.15625 =
        // 1.953125. These numbers are exact in binary, so the test can compare without a
        // tolerance.
        var wave = new StormHandler.Wave(new Protocol.Rooms.StormComp { StartingRadius = 400, Speed = 5, CenterX = 12500 });
        Assert.Equal((new Vector2(x, 0), radius), wave.CircleAt(left, 60000));
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(1, false)]
    [InlineData(null, true)] // another player
    public void A_rejoining_player_stands_in_the_same_place_unless_knocked_out_meanwhile(int? deathsBefore, bool staysThere)
    {
        var actor = new Actor { Type = Types.PLAYER, Id = new("Mop") };
        Give(Types.PLAYER_STATS, new PlayerStats { totalDeath = 2 });
        Give(Types.CAPTURE_THE_FLAG_PLAYER_POSITION, new PWPlayerPosition { x = 5000, y = -1500 });
        Vector2 spawnPoint = Vector2.Zero;
        // The player has two deaths now. If there were two before, he hasn't died meanwhile and
        // keeps his position, which the room sends in thousandths: 5000 and -1500 become 5 and
        // -1.5. If there was one, he has been knocked out and gets the spawn point. Without a
        // number to compare, the position stands.
        Assert.Equal(staysThere ? new Vector2(5, -1.5f) : spawnPoint, CharacterBuilder.RejoinPosition(actor, spawnPoint, deathsBefore));

        void Give(string type, CompData data) => actor.Comps[type] = new() { [actor.Id] = new Comp { Type = type, Id = actor.Id, Data = data } };
    }

    /// <summary>The player lands at least 6 units inside the edge, or 30 % of the radius if that is less.</summary>
    [Theory]
    [InlineData(100, 90, 90)]
    [InlineData(100, 150, 94)]
    [InlineData(10, 150, 7)]
    public void A_player_who_respawns_in_a_battle_royale_lands_inside_the_safe_zone(float radius, float spawnDistance, float expectedDistance)
    {
        Vector2 middle = new(5, 3);
        // The margin is the smaller of 6 and 30 % of the radius. For a radius of 100 it is 6, so a
        // place at 90 stays and one at 150 moves in to 94. For a radius of 10 it is 3, which
        // leaves 7. The direction from the middle is kept.
        Vector2 place = StormHandler.WellInside(middle + new Vector2(spawnDistance, 0), middle, radius);
        Assert.InRange(Vector2.Distance(middle + new Vector2(expectedDistance, 0), place), 0, 0.01f);
    }

    /// <summary>The canvas shows an area two units wide. The safe zone reaches ten units from its middle.</summary>
    [Theory]
    [InlineData(false, 0, 0, false)]
    [InlineData(false, 9.5f, 0, false)]
    [InlineData(false, 10.5f, 0, true)]
    [InlineData(false, 8, -8, true)]
    [InlineData(false, 100, 0, true)]
    [InlineData(true, 8, -8, false)]
    [InlineData(true, 8, -10.5f, true)]
    [InlineData(true, 100, 0, true)]
    public void The_storm_darkens_everything_outside_the_safe_zone(bool isSquare, float x, float y, bool isDark)
    {
        var storm = new Node("Storm").Add<StormShade>();
        // The shape decides about the corners. The point (8, -8) is about 11.3 units from the
        // middle and so outside the circle, but neither coordinate exceeds 10, so the square
        // contains it.
        storm.IsSquare = isSquare;
        storm.Show(center: Vector2.Zero, reach: new(10));
        using var surface = SKSurface.Create(new SKImageInfo(20, 20));
        // A unit of the map is 100 on the canvas, whose y axis points down. This moves the checked point to the middle of the image.
        surface.Canvas.Scale(0.1f);
        // Skia applies the last transformation to a point first. The checked point lies at (100x,
        // -100y) on the canvas, so this moves it to (100, 100), and the scale then takes it to
        // pixel (10, 10).
        surface.Canvas.Translate(100 - 100 * x, 100 + 100 * y);
        storm.Draw(surface.Canvas);
        using var pixels = surface.PeekPixels();
        // The new surface is transparent, so any opacity at this pixel has been painted by the
        // storm.
        Assert.Equal(isDark, pixels.GetPixelColor(10, 10).Alpha > 0);
    }

    /// <summary>
    /// Advances in small steps, so that timers and movement run as they do in frames. The time is
    /// rounded up to whole steps, and the callers leave a margin around the moments they check.
    /// </summary>
    static void Pass(float seconds)
    {
        for (var passed = 0f; passed < seconds; passed += 0.02f) App.Advance(0.02f);
    }
}
