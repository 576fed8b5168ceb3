using Protocol.Rooms;

namespace Client;

/// <summary>Goes down before he is out, crawls, and gets up when a friend has helped.</summary>
public sealed class CharacterRevivableAbility : Ability
{
    [Field] ReviveZone reviveZone = null!;
    [Field] Bar reviveProgressBar = null!;
    [Field] Node downStatus = null!;

    PWInputController mControls = null!;
    bool isDown;

    static GameManager Game => GameManager.GetInstance();

    Actor? Player => Game.GameData.State.GetActorPlayer(Character.PlayerId);
    /// <summary>How fast he crawls.</summary>
    public float DownSpeed { private get; set; } = 2;

    public override void Initialization()
    {
        mControls = Character.Node.Get<PWInputController>()!;
        DownSpeed = GameSettingsManager.ConfigDetails.CharacterDownSpeed;
        Show(false);
    }

    public override void ProcessAbility()
    {
        if (!Game.IsBRGameMode() || Player is not { } player) return;
        bool down = player.IsDown();
        if (down != isDown) Change(player, down);
        if (!isDown) return;
        var timer = player.GetTimer(Ids.PLAYER_REVIVE_TIMER);
        bool isHelped = timer is { TimeFull: > 0 };
        reviveProgressBar.Shown = isHelped;
        if (isHelped) reviveProgressBar.Value = 1 - (float)timer!.TimeLeft / timer.TimeFull;
    }

    public override void ResetAbility()
    {
        isDown = false;
        Show(false);
    }

    void Change(Actor player, bool down)
    {
        isDown = down;
        reviveZone.SetVictimId(player.Id);
        Show(down);
        if (Character.Condition == CharacterCondition.Dead)
        {
            if (player.IsMe()) AskForHelp(false);
            return;
        }
        Character.Condition = down ? CharacterCondition.Down : CharacterCondition.Normal;
        Character.Animator?.Set("Down", down);
        if (player.IsMe()) AskForHelp(down);
        mControls.PlayerWeapon.Permitted = !down;
        mControls.Walking.SpeedMultiplier = down ? DownSpeed / MathF.Max(1, mControls.Walking.Speed) : 1;
        if (!down)
        {
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Revive_Done");
            return;
        }
        mControls.PlayerWeapon.ShootStop();
        if (player.IsInMySquad() && !player.IsMe())
            PWConsoleMessageScript.Instance?.InitReviveMessage(
                $"{Label.Escape((player.Avatar()?.DisplayName ?? "").ToUpperInvariant())} {ScriptLocalization.Get("IS DOWNED! <color=#35FF00> REVIVE THEM </color>")}", 0, 5, MessagingLevel.LIVE_PLAYER);
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Hero_Down");
    }

    static void AskForHelp(bool down)
    {
        if (down) UIManager.Instance.QueuePush(ScreenId.AskForHelpPromptID);
        else if (UIManager.Instance.GetScreen(ScreenId.AskForHelpPromptID) is not null) UIManager.Instance.CloseScreen(ScreenId.AskForHelpPromptID, false);
    }

    void Show(bool down)
    {
        downStatus.Active = down;
        reviveProgressBar.Shown = false;
        if (down) reviveZone.EnableZone();
        else reviveZone.DisableZone();
    }
}
