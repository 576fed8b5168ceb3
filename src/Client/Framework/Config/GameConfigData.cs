/*
 * Answers questions about items, unlocks and tutorials by combining the loaded configuration
 * tables with optional test data. The constructor loads the tables; the test data stays null until
 * SetupABTestData is called. Unlock questions first ask Override, and go to the level table only
 * if it returns a negative number. Details of an item come from the table that fits its type, with
 * the game element filling in the rest.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The rules that come with the game: what exists, when it unlocks, and how every item is called and looks.</summary>
public sealed class GameConfigData : IGameData
{
    const string kShowTutorial = "showTut";
    const string kGold = "gold", kGem = "gem", kGoldElement = "IAC-CUS", kGemElement = "IAG-CUS";
    const string kEmote = "emote", kFeature = "feat", kCommon = "common";

    public GameConfigData()
    {
        iqLevelData.Load();
        featureData.Load();
        emoteConfigData.Load();
        gameData.Load();
    }

    public IQLevelData iqLevelData { get; } = new();
    public GameFeatureData featureData { get; } = new();
    public ABTestData? testData { get; private set; }
    public EmoteConfigData emoteConfigData { get; } = new();
    public GameDataConfig gameData { get; } = new();

    /// <summary>
    /// Starts with fresh test data, dropping earlier overrides. Only the tutorial switch is filled
    /// in here; unlock points stay empty, so Override returns -1 until entries are added.
    /// </summary>
    public void SetupABTestData()
    {
        testData = new ABTestData();
        testData.abTestData[kShowTutorial] = GameSettingsManager.ConfigDetails.ShouldEnableFTUE;
    }

    /// <summary>
    /// Falls back to the setting when there is no test data, no entry, or an entry that isn't a
    /// bool.
    /// </summary>
    public bool IsTutorialEnabled() =>
        testData?.abTestData.GetValueOrDefault(kShowTutorial) as bool? ?? GameSettingsManager.ConfigDetails.ShouldEnableFTUE;

    /// <summary>
    /// An override of 0 counts as a real answer; only negative numbers lead to the level table.
    /// </summary>
    public int GetUnlockIQPointsForItem(string itemId) => Override(itemId) is >= 0 and var points ? points : iqLevelData.GetUnlockIQPointsFor(itemId);

    public bool IsItemUnlockedAtIQ(string itemId, int currentIqPoints) =>
        Override(itemId) is >= 0 and var points ? points >= currentIqPoints : iqLevelData.IsItemUnlocked(itemId, currentIqPoints);

    public IQLevel? GetIQLevelForUnlockedItem(string itemId) =>
        Override(itemId) is >= 0 and var points ? iqLevelData.GetIQLevelForIQPoints(points) : iqLevelData.GetIQLevelForUnlockedItem(itemId);

    public bool ShouldShowTutorialForUnlockedItem(string itemId, int currentIQPoints) =>
        testData?.ShouldShowTutorialForUnlockItem(itemId, currentIQPoints) ?? false;

    /// <summary>
    /// If the mode has a feature, the feature's id decides. Otherwise the points play no part, and
    /// it is enough that a tutorial feature exists for public or private play.
    /// </summary>
    public bool ShouldShowTutorialForMode(GameMode mode, bool isPublic, int currentIQPoints) =>
        featureData.GetFeatureDataForMode(mode, isPublic) is { } feature
            ? ShouldShowTutorialForUnlockedItem(feature.id, currentIQPoints)
            : featureData.GetFeatureDataForModeTutorial(isPublic) != null;

    /// <summary>
    /// Gold and gem serve as their own type, since their elements are stored under other ids.
    /// </summary>
    public IGameItemDetail? GetGameItemDetail(string itemId) =>
        GetGameItemDetail(itemId, itemId is kGold or kGem ? itemId : GameElementManager.GetGameElementById(itemId)?.Type);

    public IGameItemDetail? GetGameItemDetail(string itemId, string? itemType)
    {
        if (itemId is kGold or kGem) return CurrencyDetail(itemId, itemType ?? itemId);
        var element = GameElementManager.GetGameElementById(itemId);
        // Emotes and features unknown to their own tables give null, even if a game element
        // exists. For an emote, the element supplies only the rarity.
        return itemType switch
        {
            kEmote => emoteConfigData.GetEmoteData(itemId) is { } emote
                ? new GameItemDetail(itemId, emote.Name, emote.Description, itemType, emote.Name, Rarity: element?.Rarity ?? "") : null,
            kFeature => featureData.GetFeatureDataForId(itemId) is { } feature
                ? new GameItemDetail(itemId, feature.id, "", itemType, Rarity: kCommon) : null,
            _ => element == null ? null : new GameItemDetail(itemId, element.Name, element.Description, itemType ?? element.Type, element.Image, Rarity: element.Rarity),
        };
    }

    /// <summary>
    /// The type, not the id, picks the element. If the element is missing, description and image
    /// are empty, but a detail is still returned.
    /// </summary>
    static GameItemDetail CurrencyDetail(string itemId, string itemType)
    {
        var element = GameElementManager.GetGameElementById(itemType == kGold ? kGoldElement : kGemElement);
        return new(itemId, itemType, element?.Description ?? "", itemType, element?.Image ?? "", Rarity: kCommon);
    }

    int Override(string itemId) => testData?.GetUnlockIQPointsForItem(itemId) ?? -1;
}
