namespace Client;

/// <summary>Offers another match while the winners are still on the podium.</summary>
public sealed class TDMGameEndReplayButton : PopUp
{
    [Field] ReplayOffer mOffer = null!;

    public override void OnPush(Data data)
    {
        PushFinished();
        mOffer.Ended = ClosedButtonOnTap;
    }

    public override void OnPop() => PopFinished();

    public void ClosedButtonOnTap() => UIManager.Instance.CloseScreen(ScreenId.TDMGameEndReplayButtonID);
}
