/*
 * Turns the lobby's options into cards for a selection popup and applies the card that is picked.
 * ForModes and ForMaps pair a list of cards with the matching click handler. Each handler parses
 * the card's id back into a mode or map, writes it to HostChoices.Current and sends the settings.
 * Whether a mode or map is open, and for how many points, comes from the feature data in the
 * config, looked up separately for public rooms.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Cards for the modes and maps that the host of a classic room can choose, and what happens when one is selected.</summary>
public static class ClassicCards
{
    static GameManager Game => GameManager.GetInstance();
    static HostChoices Choices => HostChoices.Current;
    static GameFeatureData? Features => Game.configData?.featureData;

    public static CardPopupArgs ForModes(LobbySelectOptions options) => new()
    {
        cardViewList = GetCardViewArgsForGameMode(options, Choices.Mode),
        onCardClicked = OnGameModeCardClick,
        shouldCloseOnCardSelection = true,
    };

    /// <summary>Cards for the maps on which the room's mode can be played.</summary>
    public static CardPopupArgs ForMaps(LobbySelectOptions options)
    {
        // Without feature data for the mode, the filter below keeps all maps.
        var modeFeature = Features?.GetFeatureDataForMode(Choices.Mode, Game.IsPublic());
        var allMaps = options.GetCardViewArgsForGameMap(Choices.Map, allowRandomOption: false, LockOfMap);
        return new()
        {
            cardViewList = allMaps.FindAll(card => modeFeature is null || modeFeature.CanUseMap(MapOf(card.id))),
            onCardClicked = OnGameMapCardClick,
            shouldCloseOnCardSelection = true,
            cardPrefab = options.mapCardPrefab,
        };

        static (bool IsOpen, int Points)? LockOfMap(GameMap map) => LockOf(Features?.GetFeatureDataForMap(map, Game.IsPublic()));
    }

    /// <summary>
    /// Sorts the cards by SortOrder. A mode without feature data still gets a card, but a disabled
    /// one that needs 0 points.
    /// </summary>
    public static List<CardViewArgs> GetCardViewArgsForGameMode(LobbySelectOptions options, GameMode selectedMode) =>
    [
        .. from mode in options.modeDetails
           orderby mode.SortOrder
           let access = LockOf(Features?.GetFeatureDataForMode(mode.Mode, Game.IsPublic()))
           select mode.ToCard(selectedMode) with
           {
               isEnabled = access?.IsOpen ?? false,
               unlockPoints = access?.Points ?? 0,
               pointsEarned = Game.GameData.ProfileStats.GetXPPoints(),
           },
    ];

    public static void OnGameMapCardClick(string cardId)
    {
        // Players other than the host can't change the room, and picking the map already in play
        // sends nothing.
        if (!Game.GameData.IsHost() || MapOf(cardId) == Game.GameData.Map) return;
        Choices.Map = MapOf(cardId);
        Choices.Send();
    }

    public static void OnGameModeCardClick(string cardId)
    {
        var mode = (GameMode)int.Parse(cardId, CultureInfo.InvariantCulture);
        if (!Game.GameData.IsHost() || mode == Game.Mode) return;
        Choices.Mode = mode;
        Choices.Send();
    }

    /// <summary>
    /// The id holds a number of QZMapCombo, not of GameMap, so it can't be cast directly as a
    /// mode's id is. Any number but ePrision gives MANSION.
    /// </summary>
    static GameMap MapOf(string cardId)
    {
        int map = int.Parse(cardId, CultureInfo.InvariantCulture);
        return map == (int)QZMapCombo.ePrision ? GameMap.PRISON : GameMap.MANSION;
    }

    /// <summary>Whether the player has unlocked a feature, and how many points that takes. Null for a feature that doesn't exist.</summary>
    static (bool IsOpen, int Points)? LockOf(Feature? feature)
    {
        if (feature is null) return null;
        // The config can't be null here, since the callers' features are read from it.
        return (Game.IsFeatureUnlockedAtCurrentXP(feature.id), Game.configData!.GetUnlockXPPointsForItem(feature.id));
    }
}
