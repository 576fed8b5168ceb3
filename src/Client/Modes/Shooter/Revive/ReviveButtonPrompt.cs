using QZ_MiniTasks;

namespace Client;

/// <summary>A friend lies at my feet: this helps him up.</summary>
public sealed class ReviveButtonPrompt : PopUp
{
    const int kKnownAfter = 3;

    [Field] Button reviveButton = null!;
    [Field] Node tutorialPanel = null!;

    CharacterReviverAbility? reviver;

    public override void OnSetup() => reviveButton.Tapped += OnReviveButtonPressed;

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet<CharacterReviverAbility>("reviver", out var given)) reviver = given;
        tutorialPanel.Active = (GameManager.GetInstance().ProfileManager?.ReviveFtueCount ?? 0) < kKnownAfter;
    }

    public override void OnPop() => PopFinished();

    void OnReviveButtonPressed()
    {
        if (reviver.IsAlive()) reviver.OnReviveButtonPressed();
        QZ_SoundManager.Instance.PlayAudioClip("Revive_Work");
        UIManager.Instance.CloseScreen(id, false);
    }
}
