using Protocol.Rooms;

namespace Client;

/// <summary>The maps and modes among which the host of a lobby chooses.</summary>
public sealed class LobbySelectOptions
{
    public List<QZMapSelectionUIDetails> mapDetails = [];
    public List<ModeSelectionUIDetails> modeDetails = [];
    public Template? mapCardPrefab, eventCardPrefab;

    /// <param name="lockOf">Whether the player may choose a map, and at how many points; null for a map that nobody may.</param>
    public List<CardViewArgs> GetCardViewArgsForGameMap(GameMap selectedMap, bool allowRandomOption, Func<GameMap, (bool IsOpen, int Points)?> lockOf) =>
    [
        .. from map in mapDetails
           let isReal = map.MapType != QZMapCombo.eRandom
           where isReal || allowRandomOption
           orderby map.SortOrder
           let access = isReal ? lockOf((GameMap)map.MapType) : null
           select new CardViewArgs
           {
               id = $"{(int)map.MapType}",
               tip = ScriptLocalization.Get(map.TipDesc),
               btnText = ScriptLocalization.Get(map.ButtonText),
               icon = map.MapIcon,
               isNew = map.IsNew,
               isSelected = isReal && (GameMap)map.MapType == selectedMap,
               isEnabled = access?.IsOpen ?? false,
               unlockPoints = access?.Points ?? 0,
               pointsEarned = isReal ? GameManager.GetInstance().GameData.ProfileStats.GetXPPoints() : 0,
           },
    ];
}
