namespace Client;

/// <summary>I am down: this calls my friends.</summary>
public sealed class AskForHelpPrompt : PopUp
{
    const float coolDownTimerForButton = 5;

    /// <summary>One of the phrases that every player knows.</summary>
    static readonly PingChatItem sHelp = new("PCHAT-003", "Help!", MarksLocation: false);

    [Field] Button helpButton = null!;

    public override void OnSetup() => helpButton.Tapped += OnHelpButtonPressed;

    public override void OnPush(Data data)
    {
        PushFinished();
        helpButton.Interactable = true;
    }

    public override void OnPop() => PopFinished();

    void OnHelpButtonPressed()
    {
        helpButton.Interactable = false;
        Schedule(() => helpButton.Interactable = true, coolDownTimerForButton);
        GameManager.GetInstance().SFS.SendPingChat(sHelp, Vector2.Zero);
    }
}
