using System.Collections;
using Client;
using Protocol.Rooms;

namespace ReviveSystem.UI;

/// <summary>The button with which a player who is down calls their squad mates.</summary>
public sealed class AskForHelpPrompt : PopUp
{
    [Field] Button helpButton = null!;
    [Field] float coolDownTimerForButton = 5;
    bool isButtonCoolingDown;

    public override void OnSetup() => helpButton.Tapped += OnHelpButtonPressed;

    /// <summary>Enables the button, even if the screen was closed during a cooldown.</summary>
    public override void OnPush(Data data)
    {
        PushFinished();
        isButtonCoolingDown = false;
        helpButton.Interactable = true;
    }

    public override void OnPop() => PopFinished();

    void OnHelpButtonPressed()
    {
        if (isButtonCoolingDown) return;
        Run(CoolDownTimer());
        SendPingChatItem();
    }

    IEnumerator CoolDownTimer()
    {
        isButtonCoolingDown = true;
        helpButton.Interactable = false;
        yield return Wait.Seconds(coolDownTimerForButton);
        isButtonCoolingDown = false;
        helpButton.Interactable = true;
    }

    static void SendPingChatItem()
    {
        if (PingChatManager.GetInstance().GetHelpItem() is { } help) GameManager.GetInstance().SFS.SendPingChat(help, PingMessage.NoPosition);
    }
}
