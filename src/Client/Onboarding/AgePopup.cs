namespace Client;

/// <summary>Tells players that they are about to be asked for their age.</summary>
/// <remarks>Unused: <see cref="AgeSelectionPopup"/> asks for the age at once.</remarks>
public sealed class AgePopup : PopUp
{
    [Field] Button btnConfirm = null!;

    public override void OnSetup() => btnConfirm.Tapped += ConfirmButtonOnTap;

    public override void OnPush(Data data) => PushFinished();

    public override void OnPop() => PopFinished();

    void ConfirmButtonOnTap() => UIManager.Instance.CloseScreenById(id.name);
}
