namespace Client;

/// <summary>The button that revives a squad mate who is down near the player.</summary>
public sealed class ReviveButtonPrompt : PopUp
{
    /// <summary>Number of the first squad match in which the button has no hint. Rejoins count as matches, too.</summary>
    const int kFirstMatchWithoutHint = 3;

    [Field] Button reviveButton = null!;
    [Field] Node tutorialPanel = null!;
    CharacterReviverAbility? reviver;

    public static void Open(CharacterReviverAbility reviver) =>
        RevivePrompts.Toggle(ScreenId.ReviveButtonPromptID, show: true, new() { ["reviver"] = reviver });

    public override void OnSetup() => reviveButton.Tapped += OnReviveButtonPressed;

    public override void OnPush(Data data)
    {
        PushFinished();
        if (data.TryGet<CharacterReviverAbility>("reviver", out var given)) reviver = given;
        ShowTutorialPanel(GameManager.GetInstance().ProfileManager.ReviveFtueCount < kFirstMatchWithoutHint);
    }

    public override void OnPop() => PopFinished();

    public void ShowTutorialPanel(bool show) => tutorialPanel.Active = show;

    void OnReviveButtonPressed()
    {
        if (reviver.IsAlive()) reviver.OnReviveButtonPressed();
        Close();
    }

    void Close() => UIManager.Instance.CloseScreen(id, playAnimation: false);
}
