using Client;

namespace ReviveSystem.UI;

/// <summary>A button to say thanks, shown to a player who has just been revived. A tap only closes this screen.</summary>
public sealed class SayThanksPrompt : PopUp
{
    [Field] Button thanksButton = null!;

    public override void OnSetup() => thanksButton.Tapped += OnThanksButtonPressed;

    public override void OnPush(Data data) => PushFinished();

    public override void OnPop() => PopFinished();

    void OnThanksButtonPressed() => Close();

    void Close() => UIManager.Instance.CloseScreen(id, playAnimation: false);
}
