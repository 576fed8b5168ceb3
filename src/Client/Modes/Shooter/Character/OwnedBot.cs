using Protocol.Rooms;

namespace Client;

/// <summary>Lets a figure play by itself on this client: a bot of my squad, somebody who is cut off, or me on a test drive.</summary>
sealed class OwnedBot(PWInputController controls)
{
    const string kUsualLevel = "bd-d";

    public bool IsOn { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    public void Toggle(bool isBot)
    {
        if (controls.Brain is not { } node || IsOn == isBot) return;
        IsOn = isBot;
        controls.Walking.Enabled = isBot || controls.mainPlayer;
        controls.Walking.ByScript = isBot;
        controls.Walking.Movement = Vector2.Zero;
        if (isBot) foreach (var body in controls.Node.GetAllBelow<Collider>()) body.Trigger = body.Node != controls.Node;
        if (controls.Weapon.Gun is { } gun) gun.IsOwner = isBot || controls.mainPlayer;
        if (controls.Weapon.Aim is { } aim) aim.Control = isBot ? AimControl.Script : controls.mainPlayer ? AimControl.Mouse : AimControl.External;
        if (isBot) Prepare(node);
        node.Active = isBot;
    }

    /// <summary>He can't think while he is out.</summary>
    public void Pause(bool paused)
    {
        if (IsOn) controls.Brain?.Active = !paused;
    }

    void Prepare(Node node)
    {
        var actor = controls.Player;
        if (node.GetBelow<BehaviorTree>(inactive: true) is { } tree) tree.Data = Game.IsBRGameMode() ? "RoyaleBot" : "TeamBot";
        if (node.GetBelow<BotDifficultyConfigurator>(inactive: true) is not { } difficulty) return;
        string level = actor.GetBotDifficultyLevel()?.difficultyLevel is { Length: > 0 } told ? told : kUsualLevel;
        difficulty.AIData = Game.HeroManager?.BotConfiguration.GetBotDifficultyLevel(level);
        difficulty.SetBotDifficulty();
    }
}
