using Protocol.Rooms;

namespace Client;

/// <summary>The maps and modes that the host of a lobby can choose.</summary>
public sealed class LobbySelectOptions
{
    public List<QZMapSelectionUIDetails> mapDetails = [];
    public List<ModeSelectionUIDetails> modeDetails = [];
    public Template? mapCardPrefab, eventCardPrefab;

    /// <param name="allowRandomOption">Whether to add a card for a random map, which would be disabled. All callers pass false.</param>
    /// <param name="lockOf">Returns whether the player has unlocked a map and how many points that takes, or null if the map isn't available.</param>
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
