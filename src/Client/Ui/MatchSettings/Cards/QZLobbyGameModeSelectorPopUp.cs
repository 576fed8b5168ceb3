namespace Client;

/// <summary>Lets the host of a classic room choose one of the hidden-role modes.</summary>
public sealed class QZLobbyGameModeSelectorPopUp : CardSelectorPopup
{
    [Field] LobbySelectOptions modeOptions = null!;

    public static new void Open(CardPopupArgs modes) => Push(ScreenId.LobbyGameModeSelectorPopupId, modes);

    protected override CardPopupArgs GetCards(Data data) => data.TryGet("data", out CardPopupArgs given) ? given : ClassicCards.ForModes(modeOptions);
}
