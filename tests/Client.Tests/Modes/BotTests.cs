/*
 * Checks what computer-controlled characters decide, mostly one behaviour-tree task at a time.
 * Some tests pass XML to Bot, which grows a small tree around it, and then use EndAfter to let
 * time pass and read the outcome from the tree's variable "end". Others create a task object, fill
 * its fields and call OnStart or OnUpdate themselves. Where a task depends on the room, a State is
 * put into the GameManager singleton before the task runs.
 */
using System.Numerics;
using Arena;
using Engine;
using PowerUpSlotSystem;
using Protocol.Rooms;
using Quorrels.AI;

namespace Client.Tests;

public sealed class BotTests : IDisposable
{
    const string kLegs = """<NodeSetCharacterMovement _characterMovement="$legs"/>""";

    /// <summary>
    /// xUnit disposes of the test class after each case. The interval is static, so the 0.2 seconds
    /// set by the test of difficulty levels would otherwise slow the trees of later tests, some of
    /// which have just 0.1 seconds to finish.
    /// </summary>
    public void Dispose() => BehaviorTree.Interval = 0;

    /// <summary>
    /// Creates a bot whose behaviour tree runs these tasks once. The tree's variable "end" is 0 until then, 1 if all have succeeded and -1 if one has failed.
    /// </summary>
    static BehaviorTree Bot(string tasks)
    {
        var bot = new Node("Bot");
        bot.Add<Body>();
        bot.Add<Character>();
        bot.Add<Walking>().ByScript = true;
        bot.Add<Facing>();
        bot.Add<Health>().Current = 1000;
        bot.Add<ExternalMoveNode>();
        var tree = bot.Add<BehaviorTree>();
        // A failed task ends the inner sequence before its Tell, so the selector goes on to the
        // second Tell, which writes -1. The long wait then keeps the tree busy, so the tasks don't
        // start again and "end" keeps its value.
        tree.Grow($"""
            <Sequence>
              <Selector><Sequence>{tasks}<Tell into="$end" value="1"/></Sequence><Tell into="$end" value="-1"/></Selector>
              <Wait seconds="999"/>
            </Sequence>
            """, "test");
        return tree;
    }

    static T Read<T>(BehaviorTree tree, string name) => ((SharedVariable<T>)tree.Variable(name)!).Value;

    /// <summary>
    /// Replaces all components of this type, so a second call with another id drops the first
    /// component instead of adding to it.
    /// </summary>
    static void Put(Actor actor, string type, string id, CompData data) => actor.Comps[type] = new() { [id] = new() { Type = type, Id = id, Data = data } };

    /// <summary>Creates the character of a player, whose id is the same as that of the squad.</summary>
    static PWInputController Figure(string squad, Vector2 at)
    {
        // This method enters the figure into neither the room's state nor PWPlayerDict; tests that
        // need it there do so themselves. Two figures of the same squad share their id, so such a
        // dictionary can hold just one of them.
        var figure = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        figure.Player = new Actor { Type = Types.PLAYER, Id = new(squad) };
        Put(figure.Player, Types.PLAYER_IDS, squad, new PlayerIds { SquadId = squad });
        figure.Node.Position = at;
        return figure;
    }

    /// <summary>
    /// The time adds up over several calls on the same tree: 0.5 and then 2 seconds give the
    /// outcome after 2.5 seconds.
    /// </summary>
    static int EndAfter(BehaviorTree tree, float seconds)
    {
        App.Advance(seconds);
        return Read<int>(tree, "end");
    }

    /// <summary>
    /// Writes in OnStart and leaves OnUpdate to the base class, which has to report success:
    /// otherwise, the selector in Bot would go on after the first Tell and overwrite 1 with -1.
    /// </summary>
    sealed class Tell : TreeTask
    {
        public SharedVariable<int> Into = new();
        public int Value;

        public override void OnStart() => Into.Value = Value;
    }

    /// <summary>
    /// A task that kept waiting would leave "end" at 0 and fail the test. Where two tasks stand in
    /// a row, both have to succeed for a 1. In the last case, kLegs fills $legs first, so the
    /// failure comes from the walk itself.
    /// </summary>
    [Theory]
    [InlineData("""<NodeSetCharacterOrientation2D characterOrientation2D="$look"/>""", 1)]
    [InlineData("""<NodeSetCharacterHandleWeapon characterHandleWeapon="$gun"/>""", -1)]
    [InlineData("""<NodeUsePowerup powerupType="Giant"/>""", 1)] // succeeds without using anything
    [InlineData("""<NodeUsePowerup powerupType="5"/>""", -1)] // no such power-up
    [InlineData("""<ConditionaIsDead controller="$nobody"/>""", -1)]
    [InlineData("""<ConditionalPointCheckStorm pointToCheckFor="3 4" checkFor="InSafeArea"/><ConditionalIsPointInClosingBox pointToCheckFor="900 0"/>""", 1)]
    [InlineData("""<ConditionalPointCheckStorm pointToCheckFor="3 4" checkFor="InStormToSafeArea"/>""", -1)]
    [InlineData(kLegs + """<NodeMoveToPointNavmesh _externalMoveNode="#" sharedCharacterMovement="$legs" destinationPoint="5 0"/>""", -1)]
    public void A_bot_task_ends_at_once_if_there_is_no_map_no_storm_and_no_gun(string tasks, int end)
    {
        using var game = new TestGame();
        Assert.Equal(end, EndAfter(Bot(tasks), 0.1f));
    }

    [Fact]
    public void A_bot_chooses_among_the_nearest_places_only_and_knows_when_there_is_none()
    {
        using var game = new TestGame();
        // The distances from the origin are 30, 2, 3 and 9, so the nearest two are (2, 0) and (-3,
        // 0). The choice between them varies, hence the 60 draws, which have to bring up both and
        // nothing else.
        Vector2[] bushes = [new(30, 0), new(2, 0), new(-3, 0), new(0, 9)];
        var chosen = Enumerable.Range(0, 60).Select(_ => NodeSetNearestPointInList.Choose(bushes, Vector2.Zero, among: 2)).ToHashSet();
        Assert.True(chosen.SetEquals([new(2, 0), new(-3, 0)]));
        Assert.Equal(new(2, 0), NodeSetNearestPointInList.Choose(bushes, Vector2.Zero, among: 0)); // counts as 1
        Assert.Equal(NodeSetNearestPointInList.Invalid, NodeSetNearestPointInList.Choose([], Vector2.Zero, among: 2));
    }

    [Fact]
    public void A_character_on_a_straight_path_stops_after_passing_the_destination()
    {
        using var game = new TestGame();
        var bot = Bot(kLegs + """<NodeMoveToPoint characterMovement="$legs" destinationPoint="3 4"/>""");
        // The destination is 5 away, so the bot is still walking after half a second. As it stops
        // only once it has passed the point, it may end up slightly beyond, which the tolerance of
        // 0.6 allows for.
        Assert.Equal(0, EndAfter(bot, 0.5f));
        Assert.Equal(1, EndAfter(bot, 2));
        Assert.InRange(Vector2.Distance(bot.Node.WorldPosition, new(3, 4)), 0, 0.6f);
    }

    [Theory]
    [InlineData(3, 1)]
    [InlineData(2, -1)]
    public void A_bot_counts_only_the_hits_within_the_time_limit(int hits, int end)
    {
        using var game = new TestGame();
        var bot = Bot("""<NodeSetHealthRefrence characterHealth="$health"/><ConditionalHitCheckForSeconds characterHealth="$health" hits="3" seconds="2"/>""");
        // Three hits fall at 0.4, 0.8 and 1.2 seconds, within the limit of 2. With two hits, the
        // last wait reaches 0.8 + 1.5 = 2.3 seconds, so the limit passes with one hit missing.
        for (int i = 0; i < hits; i++)
        {
            Assert.Equal(0, EndAfter(bot, 0.4f));
            bot.Node.Get<Health>()!.Damage(1, instigator: null, flicker: 0, invincible: 0);
        }
        Assert.Equal(end, EndAfter(bot, 1.5f));
    }

    [Fact]
    public void A_bot_task_waits_until_its_pool_has_a_free_object()
    {
        using var game = new TestGame();
        // The node stays inactive until the pool has its pattern, size and growth setting, so that
        // it starts with them.
        var pool = new Node("Pool") { Active = false }.Add<Pool>();
        pool.Patterns = [new Template(new Node("Mine") { Active = false })];
        pool.Size = 1;
        pool.Grows = false;
        pool.Node.Active = true;
        var task = new NodeGetObjectFromPool { spawner = pool, position = { Value = new(2, 3) } };
        Assert.Equal(TreeStatus.Success, task.OnUpdate());
        // The pool has only one object.
        Assert.Equal(TreeStatus.Running, task.OnUpdate());
        Assert.Equal(new(2, 3), Scenes.FindNode("Mine")!.WorldPosition);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void One_task_uses_the_health_power_up_of_a_standing_bot_the_other_that_of_a_downed_one(bool isDown)
    {
        using var game = new TestGame();
        var bot = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        var actor = new Actor { Type = Types.PLAYER, Id = new(bot.playerID) };
        actor.Comps[Types.PLAYER_DOWN] = new() { [actor.Id] = new Comp { Type = Types.PLAYER_DOWN, Id = actor.Id, Data = new DownComp { isDown = isDown } } };
        GameManager.GetInstance().GameData.State = new State { Actors = { [Types.PLAYER] = new() { [actor.Id] = actor } } };

        Assert.Equal(!isDown, UsesPowerUp(new NodeBRHealthPowerup { PwInputController = bot }));
        // Despite its name, this task uses health power-ups, too.
        Assert.Equal(isDown, UsesPowerUp(new NodeBRNadePowerup { PwInputController = bot }));

        bool UsesPowerUp(TreeTask task)
        {
            // Each task gets a new slot with a single item, so one use empties it, and the second
            // task doesn't depend on what the first has done.
            var slot = new PowerUpSlot(Powerup.HEALTH, maxCount: 2, powerUpDuration: 1000, coolDownDuration: 1000, onActivated: null);
            bot.healthPowerUpSlot = slot;
            slot.AddToSlot();
            task.OnStart();
            return slot.IsSlotEmpty;
        }
    }

    [Theory]
    [InlineData(0.2f, true)]
    [InlineData(0.95f, false)]
    public void A_bot_uses_its_health_power_up_when_it_is_hurt_and_not_before(float health, bool takes)
    {
        using var game = new TestGame();
        GameManager.GetInstance().GameData.State = new State();
        var bot = Figure("s1", Vector2.Zero);
        App.Advance(0.1f);
        bot.PlayerHealth.Current = (int)(health * bot.PlayerHealth.Maximum);
        var slot = new PowerUpSlot(Powerup.HEALTH, maxCount: 2, powerUpDuration: 1000, coolDownDuration: 1000, onActivated: null);
        bot.healthPowerUpSlot = slot;
        slot.AddToSlot();
        // The first task provides $me for the other two. At 95 percent health, the check fails and
        // ends the sequence before the power-up is used; at 20 percent, which is below 50, the
        // last task runs.
        bot.Brain!.GetBelow<BehaviorTree>(includeInactive: true)!.Grow("""
            <Sequence>
              <NodeSetPwInputController sharedPwInputController="$me"/>
              <ConditionalHealthCheck controller="$me" comparison="LowerThan" healthValue="50"/>
              <NodeBRHealthPowerup pwInputController="$me"/>
            </Sequence>
            """, "test");
        bot.Brain.Active = true;
        App.Advance(0.5f);
        Assert.Equal(takes, slot.IsSlotEmpty);
    }

    [Theory]
    [InlineData("foe", true)]
    [InlineData("friend", false)]
    public void A_bot_leaves_burning_ground_by_the_shortest_way_unless_its_own_squad_has_lit_it(string thrower, bool leaves)
    {
        using var game = new TestGame();
        var room = new State { Actors = { [Types.PLAYER] = [] }, Cache = new() { GameActor = new() { Type = Types.GAME, Id = new(Ids.GAME) } } };
        // A fire with a radius of 3 around (-1, 0). The bot stands at (0, 0) and has to go to (3, 0), which is 1 beyond the edge.
        Put(room.Cache.GameActor, Types.MOLLY_AREA_DAMAGE, "a1", new MollyAreaDamage(x: -1000, y: 0, scale: 3000, thrower));
        var me = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        foreach (var (id, squad) in new[] { (me.playerID, "s1"), ("friend", "s1"), ("foe", "s2") })
        {
            var player = new Actor { Type = Types.PLAYER, Id = new(id) };
            Put(player, Types.PLAYER_IDS, id, new PlayerIds { SquadId = squad });
            room.Actors[Types.PLAYER][id] = player;
        }
        GameManager.GetInstance().GameData.State = room;
        var task = new NodeSetPointOutOfFire { controller = me, Tree = Bot(tasks: "") };
        Assert.Equal(leaves ? TreeStatus.Success : TreeStatus.Failure, task.OnUpdate());
        // To the right, the edge is 2 away, at x = 2; to the left, it is 4 away, at x = -4. So the
        // way leads right. For a fire of its own squad, the task fails and leaves the point at its
        // default.
        Assert.Equal(leaves ? new Vector2(3, 0) : default, task.point.Value);
    }

    [Fact]
    public void A_bot_leaves_power_ups_to_a_player_of_its_squad_who_is_close_to_them()
    {
        using var game = new TestGame();
        GameManager.GetInstance().GameData.State = new State();
        // The gift at x = 6 is 3 away from the human and 6 from the bot, so the bot leaves it
        // alone. Once the human stands at 20, which is 14 away, the bot may take it.
        PWInputController bot = Figure("s1", Vector2.Zero), human = Figure("s1", new(9, 0));
        GameManager.GetInstance().GameObjectData.PWPlayerDict[human.Player!.Id] = human.PlayerController;
        bot.Bot.SetAlly(human.Player);
        new Node("Gift") { Position = new(6, 0) }.Add<PickableItem>();
        var task = new NodeSetNearestLoot { Tree = bot.Node.GetBelow<BehaviorTree>(includeInactive: true)! };
        Assert.Equal(TreeStatus.Failure, task.OnUpdate());
        human.Node.Position = new(20, 0);
        Assert.Equal(TreeStatus.Success, task.OnUpdate());
    }

    [Fact]
    public void A_bot_follows_the_player_of_its_squad_until_that_player_is_eliminated()
    {
        using var game = new TestGame();
        GameManager.GetInstance().GameData.State = new State();
        PWInputController bot = Figure("s1", Vector2.Zero), human = Figure("s1", new(20, 0));
        var task = new NodeSetLeader { controller = bot };
        Assert.Equal(TreeStatus.Failure, task.OnUpdate());
        GameManager.GetInstance().GameObjectData.PWPlayerDict[human.Player!.Id] = human.PlayerController;
        bot.Bot.SetAlly(human.Player);
        Assert.Equal(TreeStatus.Success, task.OnUpdate());
        Assert.Equal(human.Node.WorldPosition, task.place.Value);
        human.Character.Condition = CharacterCondition.Dead;
        Assert.Equal(TreeStatus.Failure, task.OnUpdate());
    }

    [Fact]
    public void A_bot_that_changes_its_owner_while_knocked_out_thinks_again_after_its_respawn()
    {
        using var game = new TestGame();
        var bot = Content.Get<Template>("ShooterPlayer")!.Make().Get<PWInputController>()!;
        bot.Character.Condition = CharacterCondition.Dead;
        bot.ToggleBot(isBot: true);
        // Becoming a bot doesn't wake the brain of a knocked-out character, but the change is
        // remembered, so ending the pause is enough to activate it.
        Assert.False(bot.Brain!.Active);
        // This happens when the character respawns.
        bot.Bot.Pause(paused: false);
        Assert.True(bot.Brain.Active);
    }

    [Fact]
    public void Even_the_worst_bot_shoots_every_other_second_at_an_enemy_in_sight()
    {
        using var game = new TestGame();
        var levels = new BotDifficultyData();
        levels.Load();
        // Assert.All passes for an empty list, so this makes sure that there are levels to check.
        Assert.NotEmpty(levels.Bots);
        Assert.All(levels.Bots, bot =>
        {
            // On average, a shot takes 1 / chance attempts. For example, attempts every 0.4 to 0.8
            // seconds with a chance of 0.5 would give 0.6 / 0.5 = 1.2 seconds between shots.
            var secondsBetweenAttempts = (bot.combat_fire_rate_min + bot.combat_fire_rate_max) / 2;
            var secondsBetweenShots = secondsBetweenAttempts / bot.chance_shoot_start;
            Assert.InRange(secondsBetweenShots, 0, 2);
        });
    }

    [Theory]
    [InlineData(79, true)]
    [InlineData(81, false)]
    public void A_bot_counts_as_aiming_at_a_target_within_eighty_degrees(float degrees, bool isNear)
    {
        // The target lies on the x axis, so the rotation is exactly the angle between aim and
        // target. The cases lie one degree on either side of the limit.
        var rotation = Matrix3x2.CreateRotation(float.DegreesToRadians(degrees));
        var aim = Vector2.Transform(Vector2.UnitX, rotation);
        Assert.Equal(isNear, ConditionalIsAimingOnTargets.IsNear(aim, new(9, 0)));
    }

    [Fact]
    public void A_difficulty_level_replaces_the_defaults_of_a_bot_and_sets_the_interval_of_all_trees()
    {
        using var game = new TestGame();
        var figure = Content.Get<Template>("ShooterPlayer")!.Make();
        var tree = figure.GetBelow<BehaviorTree>(includeInactive: true)!;
        var level = figure.GetBelow<BotDifficultyConfigurator>(includeInactive: true)!;
        figure.GetBelow<AiDifficultyController>(includeInactive: true)!.UpdateTreeConfigValues();
        Assert.Equal((12.7f, 70, 0), (Read<float>(tree, "Config_AimAccuracyAngle"), Read<float>(tree, "Config_HealthCheckForEngage"), BehaviorTree.Interval));

        level.Initialize();
        // The data only contains the health for revives. The angle and the interval are defaults of the level. Without "bt_per_sec", the interval would be 0.
        level.AIData = System.Text.Json.JsonSerializer.Deserialize<AIDifficultyData>("""{"h_rv": 40, "bt_per_sec": true}""");
        level.SetBotDifficulty();
        Assert.Equal((10, 40, 0.2f), (Read<float>(tree, "Config_AimAccuracyAngle"), Read<float>(tree, "Config_HealthCheckForRevive"), BehaviorTree.Interval));
    }
}
