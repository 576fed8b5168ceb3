namespace Client;

/// <summary>A word before somebody is asked for his age.</summary>
/// <remarks>Nothing opens it: players are asked at once, by <see cref="AgeSelectionPopup"/>.</remarks>
public sealed class AgePopup : PopUp
{
    [Field] Button btnConfirm = null!;

    public override void OnSetup() => btnConfirm.Tapped += ConfirmButtonOnTap;

    public override void OnPush(Data data) => PushFinished();

    public override void OnPop() => PopFinished();

    void ConfirmButtonOnTap() => UIManager.Instance.CloseScreenById(id.name);
}
