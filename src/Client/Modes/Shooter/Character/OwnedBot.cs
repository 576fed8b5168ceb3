using Protocol.Rooms;
using Quorrels.AI;

namespace Client;

/// <summary>Controls a character on this client: a bot that belongs to the local player, or the player's own character on autopilot.</summary>
sealed class OwnedBot(PWInputController controls)
{
    const string kDefaultLevel = "bd-d";
    /// <summary>
    /// Distance in units at which figures begin to cover each other, and the shares of the speed with which a bot moves away from others and around them.
    /// </summary>
    const float kMinDistance = 3.5f, kMoveAwayShare = 1.15f, kMoveAroundShare = 0.6f;
    /// <summary>Vertical distances count less by this factor, since figures are taller than wide and have their names above.</summary>
    const float kVerticalFactor = 1.5f;
    /// <summary>Speed towards another character, as a share of the full speed, above which a bot also moves around them.</summary>
    const float kMinApproachSpeed = 0.3f;
    const string RedTeamPath = "RedTeamPath", BlueTeamPath = "BlueTeamPath", kRedOpeningPath = "RedTeamInitPath", kBlueOpeningPath = "BlueTeamInitPath";

    public bool IsOn { get; private set; }
    public AIDifficultyData? BrainData { get; private set; }
    /// <summary>The route of the map that was last chosen for the bot; empty if the map has none.</summary>
    public Vector2[] AIBrainPatrolPath { get; private set; } = [];
    /// <summary>The human player whom the bot follows: its owner, if they are allies.</summary>
    public PWInputController? AISecondaryTarget { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    BehaviorTree? Tree => controls.Brain?.GetBelow<BehaviorTree>(includeInactive: true);

    /// <summary>True if the bot takes the map's blue routes, false for the red ones.</summary>
    bool UsesBluePaths
    {
        get
        {
            bool routesBelongToTeams = Game.Map == GameMap.PUMBLE_WAR;
            if (routesBelongToTeams) return controls.Player?.PlayerIds()?.SquadId == Ids.SQUADB;
            // On all other maps, the local player's character takes the blue routes on autopilot, and bots the red ones. On most maps, both are the same.
            return controls.mainPlayer;
        }
    }

    public void Toggle(bool isBot)
    {
        if (controls.Brain is not { } node || IsOn == isBot) return;
        IsOn = isBot;
        controls.Walking.Enabled = isBot || controls.mainPlayer;
        controls.Walking.ByScript = isBot;
        controls.Walking.Movement = controls.Walking.Aside = Vector2.Zero;
        if (isBot)
        {
            // Only the collider at the feet, which belongs to the character's own node, is solid.
            foreach (var body in controls.Node.GetAllBelow<Collider>()) body.Trigger = body.Node != controls.Node;
        }
        controls.Weapon.SetRole();
        if (isBot) Prepare();
        // The character may be knocked out at the moment when the control changes.
        node.Active = isBot && controls.Character.Condition != CharacterCondition.Dead;
    }

    /// <summary>Loads the behaviour tree and the walkable paths ahead of time. Loading them when the fight begins would hold up the game.</summary>
    public void Preload()
    {
        if (!controls.Player.IsMyBot() || Tree is not { } tree) return;
        SetTreeOfMode(tree);
        tree.Load();
        // The walkable paths are built when they are first read.
        _ = BotSenses.Map?.Walk;
    }

    /// <summary>Stops the bot when it is knocked out. When it respawns, chooses one of the map's main routes and lets the bot continue.</summary>
    public void Pause(bool paused)
    {
        if (!IsOn) return;
        if (!paused) PathSetter(UsesBluePaths ? BlueTeamPath : RedTeamPath);
        controls.Brain?.Active = !paused;
    }

    /// <summary>Moves the bot away from characters who are too close. Characters who are down or knocked out may be close.</summary>
    public void KeepDistance()
    {
        if (!IsOn) return;
        var aside = Vector2.Zero;
        foreach (var other in Cast.Characters)
        {
            bool isInTheWay = other.Condition == CharacterCondition.Normal && other != Game.GameObjectData.PWSpectatorCharacter;
            if (isInTheWay) aside += DirectionApart(other);
        }
        // Several characters together move the bot no faster than a single one.
        float divisor = MathF.Max(1, aside.Length());
        bool isFree = controls.Character.Condition == CharacterCondition.Normal;
        controls.Walking.Aside = isFree ? aside * kMoveAwayShare / divisor : Vector2.Zero;
    }

    /// <summary>
    /// The direction in which to move away from another character; zero if they are far enough apart. If two meet, both keep to the left, or they would
    /// block each other for ever.
    /// </summary>
    Vector2 DirectionApart(Character other)
    {
        var offset = controls.Node.WorldPosition - other.Node.WorldPosition;
        offset.Y /= kVerticalFactor;
        float distance = offset.Length();
        // The bot itself is among the characters, at distance 0.
        bool isTooClose = distance > 0 && distance < kMinDistance;
        if (!isTooClose) return Vector2.Zero;
        var away = offset / distance;
        // The bot moves away at full strength once the distance is a unit too short.
        float strength = MathF.Min(1, kMinDistance - distance);
        bool meets = Vector2.Dot(controls.Walking.Movement, away) < -kMinApproachSpeed;
        if (!meets) return strength * away;
        var toTheLeft = new Vector2(away.Y, -away.X);
        return strength * (away + toTheLeft * kMoveAroundShare);
    }

    public void SetBotPaths() => PathSetter(UsesBluePaths ? kBlueOpeningPath : kRedOpeningPath);

    public void SetAlly() => SetAlly(controls.Player.IsMyBot() ? controls.Player.GetMyOwner() : null);

    public void SetAlly(Actor? owner)
    {
        AISecondaryTarget = null;
        if (owner is not null && owner.ArePlayerAllies(controls.Player)) AISecondaryTarget = Game.GetPWPlayerController(owner.Id)?.InputController;
    }

    /// <summary>
    /// Sets the team of a <see cref="Brain"/>, which only the bots of the sandbox have. The behaviour trees of matches ask the room who is an ally.
    /// </summary>
    public void SetBotTeamId()
    {
        if (controls.Brain?.GetBelow<Brain>(includeInactive: true) is { } brain)
            brain.TeamId = Game.GameData.State.GetSquadByActor(controls.Player)?.AnimalName ?? "";
    }

    public void SetBotDifficulty()
    {
        if (controls.Brain?.GetBelow<BotDifficultyConfigurator>(includeInactive: true) is not { } difficulty) return;
        difficulty.Initialize();
        difficulty.AIData = BrainData;
        difficulty.SetBotDifficulty();
    }

    static void SetTreeOfMode(BehaviorTree tree) => tree.Data = Game.IsBRGameMode() ? "RoyaleBot" : "TeamBot";

    void Prepare()
    {
        if (Tree is { } tree) SetTreeOfMode(tree);
        SetBotPaths();
        SetAlly();
        SetBotTeamId();
        ApplyDifficulty();
        controls.SetBotStateDebugInfo();
    }

    /// <summary>Applies the difficulty level that the room has chosen. It can change during a match.</summary>
    public void ApplyDifficulty()
    {
        if (!IsOn || controls.Player.GetBotDifficultyLevel() is not { } chosen) return;
        string level = chosen.difficultyLevel is { Length: > 0 } given ? given : kDefaultLevel;
        BrainData = Game.HeroManager?.BotConfiguration.GetBotDifficultyLevel(level);
        SetBotDifficulty();
    }

    /// <summary>Chooses one of the map's routes with that name at random.</summary>
    void PathSetter(string name)
    {
        var paths = Scenes.Find<MapView>()?.Layout?.Paths.GetValueOrDefault(name) ?? [];
        AIBrainPatrolPath = paths.Length > 0 ? paths[App.Random.Next(paths.Length)] : [];
    }
}
