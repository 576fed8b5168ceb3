using Protocol.Rooms;
using Quorrels.AI;

namespace Client;

/// <summary>Lets a figure play by itself on this client: a bot of my squad, somebody who is cut off, or me on a test drive.</summary>
sealed class OwnedBot(PWInputController controls)
{
    const string kUsualLevel = "bd-d";
    /// <summary>Nearer than this two figures cover each other; so much of his speed he gives to parting, and to passing by.</summary>
    const float kElbowRoom = 3.5f, kMakesRoom = 1.15f, kPasses = 0.6f;
    /// <summary>Who stands behind another is covered from farther away: figures are taller than wide, and wear their names above.</summary>
    const float kTall = 1.5f;
    const string RedTeamPath = "RedTeamPath", BlueTeamPath = "BlueTeamPath", kRedOpening = "RedTeamInitPath", kBlueOpening = "BlueTeamInitPath";

    public bool IsOn { get; private set; }
    public AIDifficultyData? BrainData { get; private set; }
    /// <summary>The way he walks while he sees nobody; empty where the map has none.</summary>
    public Vector2[] AIBrainPatrolPath { get; private set; } = [];
    /// <summary>The human of his squad, whom he follows rather than another bot.</summary>
    public PWInputController? AISecondaryTarget { get; private set; }

    static GameManager Game => GameManager.GetInstance();
    /// <summary>Only the market has ways of its own for each team.</summary>
    bool WalksBlueWays => Game.Map == GameMap.PUMBLE_WAR ? controls.Player?.PlayerIds()?.SquadId == Ids.SQUADB : controls.mainPlayer;

    public void Toggle(bool isBot)
    {
        if (controls.Brain is not { } node || IsOn == isBot) return;
        IsOn = isBot;
        controls.Walking.Enabled = isBot || controls.mainPlayer;
        controls.Walking.ByScript = isBot;
        controls.Walking.Movement = controls.Walking.Aside = Vector2.Zero;
        if (isBot) foreach (var body in controls.Node.GetAllBelow<Collider>()) body.Trigger = body.Node != controls.Node;
        controls.Weapon.SetRole();
        if (isBot) Prepare();
        // he may be out just when he changes hands
        node.Active = isBot && controls.Character.Condition != CharacterCondition.Dead;
    }

    /// <summary>Learns to think and walk while nobody looks; when the fight begins it would hold everything up.</summary>
    public void Study()
    {
        if (!controls.Player.IsMyBot() || TakeTree() is not { } tree) return;
        tree.Load();
        _ = BotSenses.Map?.Walk;
    }

    /// <summary>He can't think while he is out, and returns on the main way of his team.</summary>
    public void Pause(bool paused)
    {
        if (!IsOn) return;
        if (!paused) PathSetter(WalksBlueWays ? BlueTeamPath : RedTeamPath);
        controls.Brain?.Active = !paused;
    }

    /// <summary>He stands in nobody; only to somebody who is down he comes close.</summary>
    public void MakeRoom()
    {
        if (!IsOn) return;
        var (here, aside) = (controls.Node.WorldPosition, Vector2.Zero);
        foreach (var other in Cast.Characters)
        {
            var away = here - other.Node.WorldPosition;
            away.Y /= kTall;
            if (away.Length() is > 0 and < kElbowRoom and var distance
                && other.Condition == CharacterCondition.Normal && other != Game.GameObjectData.PWSpectatorCharacter)
                aside += Part(away / distance, MathF.Min(1, kElbowRoom - distance));
        }
        bool isFree = controls.Character.Condition == CharacterCondition.Normal;
        controls.Walking.Aside = isFree ? aside * kMakesRoom / MathF.Max(1, aside.Length()) : Vector2.Zero;
    }

    /// <summary>Two who meet each keep to their right, or they would stand before each other for ever.</summary>
    Vector2 Part(Vector2 away, float need)
    {
        bool meets = Vector2.Dot(controls.Walking.Movement, away) < -0.3f;
        return need * (meets ? away + new Vector2(away.Y, -away.X) * kPasses : away);
    }

    public void SetBotPaths() => PathSetter(WalksBlueWays ? kBlueOpening : kRedOpening);

    public void SetAlly() => SetAlly(controls.Player.IsMyBot() ? controls.Player.GetMyOwner() : null);

    public void SetAlly(Actor? owner) =>
        AISecondaryTarget = owner is not null && owner.ArePlayerAllies(controls.Player) ? Game.GetPWPlayerController(owner.Id)?.InputController : null;

    /// <summary>For a figure with the mind of the sandbox's bots. Those of matches have none: their trees ask the room who is an ally.</summary>
    public void SetBotTeamId()
    {
        if (controls.Brain?.GetBelow<Brain>(inactive: true) is { } mind)
            mind.TeamId = Game.GameData.State.GetSquadByActor(controls.Player)?.AnimalName ?? "";
    }

    public void SetBotDifficulty()
    {
        if (controls.Brain?.GetBelow<BotDifficultyConfigurator>(inactive: true) is not { } difficulty) return;
        difficulty.Initialize();
        difficulty.AIData = BrainData;
        difficulty.SetBotDifficulty();
    }

    BehaviorTree? TakeTree()
    {
        var tree = controls.Brain?.GetBelow<BehaviorTree>(inactive: true);
        tree?.Data = Game.IsBRGameMode() ? "RoyaleBot" : "TeamBot";
        return tree;
    }

    void Prepare()
    {
        TakeTree();
        SetBotPaths();
        SetAlly();
        SetBotTeamId();
        TakeLevel();
        controls.SetBotStateDebugInfo();
    }

    /// <summary>The room may want him better or worse in the middle of a match.</summary>
    public void TakeLevel()
    {
        if (!IsOn || controls.Player.GetBotDifficultyLevel() is not { } told) return;
        BrainData = Game.HeroManager?.BotConfiguration.GetBotDifficultyLevel(told.difficultyLevel is { Length: > 0 } level ? level : kUsualLevel);
        SetBotDifficulty();
    }

    /// <summary>Any of the map's ways of that name.</summary>
    void PathSetter(string name) =>
        AIBrainPatrolPath = Scenes.Find<MapView>()?.Layout?.Paths.GetValueOrDefault(name) is { Length: > 0 } ways ? ways[App.Random.Next(ways.Length)] : [];
}
