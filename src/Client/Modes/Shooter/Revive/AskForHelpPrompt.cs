namespace Client;

/// <summary>I am down: this calls my friends.</summary>
public sealed class AskForHelpPrompt : PopUp
{
    const float coolDownTimerForButton = 5;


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
        if (PingChatManager.GetInstance().GetHelpItem() is { } help) GameManager.GetInstance().SFS.SendPingChat(help, Vector2.Zero);
    }
}
