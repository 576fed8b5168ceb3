namespace Client;

/// <summary>Lets a host choose the map, among the given cards or else among the maps for a classic room.</summary>
public sealed class QZLobbyGameMapSelectorPopUp : CardSelectorPopup
{
    [Field] LobbySelectOptions mapOptions = null!;

    public static new void Open(CardPopupArgs maps) => Push(ScreenId.LobbyGameMapSelectorPopupId, maps);

    protected override CardPopupArgs GetCards(Data data) => data.TryGet("data", out CardPopupArgs given) ? given : ClassicCards.ForMaps(mapOptions);
}
