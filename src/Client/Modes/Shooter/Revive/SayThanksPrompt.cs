using Client;

namespace ReviveSystem.UI;

/// <summary>A friend has helped me up.</summary>
public sealed class SayThanksPrompt : PopUp
{
    [Field] Button thanksButton = null!;

    public override void OnSetup() => thanksButton.Tapped += OnThanksButtonPressed;

    public override void OnPush(Data data) => PushFinished();

    public override void OnPop() => PopFinished();

    void OnThanksButtonPressed() => Close();

    void Close() => UIManager.Instance.CloseScreen(id, false);
}
