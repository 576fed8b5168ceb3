/*
 * Gathers the configuration tables for levels, features, emotes, pets and maps, and answers
 * questions about items from them. The constructor loads all five tables, while testData stays
 * null until SetupABTestData is called; until then the regular tables and remote settings decide.
 * Questions about IQ points ask TestUnlockPoints first and turn to iqLevelData if no test sets the
 * points. Item lookups settle on a type, then build a GameItemDetail from the table or shared
 * manager for that type, and return null if the item isn't found there.
 */
using Protocol.Rooms;
using QZ.Core.Maps;
using static Client.GameElementCurrencyType;

namespace Client;

/// <summary>The game's configuration, for example modes, maps, emotes and pets. Also finds the names and icons of items.</summary>
public sealed class GameConfigData : IGameData
{
    const string kShowTutorial = "showTut";
    const string kGoldElement = "IAC-CUS", kGemElement = "IAG-CUS";
    const string kHero = "hero", kCrate = "crate", kPet = "pet", kPod = "pod", kEmote = "emote", kFeature = "feat", kCommon = "common";

    public GameConfigData()
    {
        iqLevelData.Load();
        featureData.Load();
        emoteConfigData.Load();
        petConfigData.Load();
        gameDataConfig.Load();
    }

    public IQLevelData iqLevelData { get; } = new();
    public GameFeatureData featureData { get; } = new();
    /// <summary>
    /// Null until SetupABTestData runs, so the methods here read it with a null check and a
    /// fallback.
    /// </summary>
    public ABTestData? testData { get; private set; }
    public EmoteConfigData emoteConfigData { get; } = new();
    public PetConfigData petConfigData { get; } = new();
    public GameDataConfig gameDataConfig { get; } = new();

    public void SetupABTestData()
    {
        // Must be assigned before the next line uses it. A second call starts again with fresh
        // test data. The remote settings are read here, so they have to be available by now.
        testData = new ABTestData();
        testData.RunFTUEPlayTest(GameSettingsManager.ConfigDetails.ShouldEnableFTUE, kShowTutorial);
    }

    /// <summary>
    /// A test value counts only if it is a bool; a missing entry, another type or absent test data
    /// leaves the decision to the remote setting.
    /// </summary>
    public bool IsTutorialEnabled() =>
        testData?.abTestData.GetValueOrDefault(kShowTutorial) is bool isShown ? isShown : GameSettingsManager.ConfigDetails.ShouldEnableFTUE;

    /// <summary>
    /// Zero points from a test still win over the level table, because only null falls through.
    /// </summary>
    public int GetUnlockIQPointsForItem(string itemId) => TestUnlockPoints(itemId) ?? iqLevelData.GetUnlockIQPointsFor(itemId);

    /// <summary>
    /// Same as <see cref="IQLevelData.IsItemUnlocked"/>, unless an A/B test sets the points for the item. Then, despite its name, the method returns
    /// true up to that number of points, and false above it.
    /// </summary>
    public bool IsItemUnlockedAtIQ(string itemId, int currentIqPoints) =>
        TestUnlockPoints(itemId) is { } points ? points >= currentIqPoints : iqLevelData.IsItemUnlocked(itemId, currentIqPoints);

    /// <summary>
    /// With a test, the level is derived from the test's points, so it can differ from the level
    /// that lists the item.
    /// </summary>
    public IQLevel? GetIQLevelForUnlockedItem(string itemId) =>
        TestUnlockPoints(itemId) is { } points ? iqLevelData.GetIQLevelForIQPoints(points) : iqLevelData.GetIQLevelForUnlockedItem(itemId);

    public int GetUnlockXPPointsForItem(string itemId) => LevelManager.Instance.GetLevelDataForUnlockedItem(itemId)?.StartValue ?? 0;

    public bool ShouldShowTutorialForUnlockedItem(string itemId, int currentIQPoints) =>
        testData?.ShouldShowTutorialForUnlockItem(itemId, currentIQPoints) ?? false;

    /// <summary>Whether to show a mode's tutorial in public or private rooms. For an unlisted mode, true if any listed one has a tutorial.</summary>
    public bool ShouldShowTutorialForMode(GameMode mode, bool isPublic, int currentIQPoints) =>
        featureData.GetFeatureDataForMode(mode, isPublic) is { } feature
            ? ShouldShowTutorialForUnlockedItem(feature.id, currentIQPoints)
            : featureData.GetFeatureDataForModeTutorial(isPublic) != null;

    public IGameItemDetail? GetGameItemDetail(string itemId)
    {
        // An unknown item gets a null type here, but isn't given up yet: the overload still looks
        // for a lobby prop with this id.
        string? itemType = itemId is Gold or Gem ? itemId : GameElementManager.GetGameElementById(itemId)?.Type;
        return GetGameItemDetail(itemId, itemType);
    }

    public IGameItemDetail? GetGameItemDetail(string itemId, string? itemType)
    {
        // The type of a currency is the currency itself.
        if (itemId is Gold or Gem) return CurrencyDetail(itemId, currency: itemType ?? itemId);
        // Fetched before the switch because two arms need it: emotes take their rarity from it,
        // and the last arm is built wholly from it.
        var element = GameElementManager.GetGameElementById(itemId);
        // A listed type that finds no entry gives null and doesn't fall back to the element. For
        // example, "pet" with an id missing from petConfigData ends as null even if element
        // exists. Lobby props are tried only for other types, including null, and go before the
        // general element.
        return itemType switch
        {
            kHero => GameManager.GetInstance().HeroManager?.BuildHeroConfigWithHeroId(itemId) is { } hero
                ? new GameItemDetail(itemId, hero.HeroName, hero.Description, itemType, Rarity: hero.Rarity) : null,
            kCrate => GameManager.GetInstance().CrateManager?.GetCrate(itemId) is { } crate
                ? new GameItemDetail(itemId, crate.Name, crate.Description, itemType, crate.Image, Rarity: crate.Rarity) : null,
            kPet => petConfigData.GetPet(itemId) is { } pet
                ? new GameItemDetail(itemId, pet.Name, pet.Description, itemType, Icon: pet.Name, Rarity: pet.Rarity)
                : null,
            kPod => petConfigData.GetPod(itemId) is { } pod
                ? new GameItemDetail(itemId, pod.Name, pod.Description, itemType, Icon: pod.Name, Rarity: pod.Rarity)
                : null,
            kEmote => emoteConfigData.GetEmoteData(itemId) is { } emote
                ? new GameItemDetail(itemId, emote.Name, emote.Description, itemType, Icon: emote.Name, Rarity: element?.Rarity ?? "") : null,
            kFeature => featureData.GetFeatureDataForId(itemId) is { } feature
                ? new GameItemDetail(itemId, feature.id, "", itemType, Rarity: kCommon) : null,
            _ when LobbyPropManager.Instance.GetLobbyPropInfoFor(itemId) is { } prop => PropDetail(itemId, prop, itemType ?? ""),
            _ => element == null
                ? null
                : new GameItemDetail(itemId, element.Name, element.Description, itemType ?? element.Type, element.Image, Rarity: element.Rarity),
        };
    }

    /// <summary>
    /// Unlike the lookups above, this one also fills in AddressableKey.
    /// </summary>
    public static IGameItemDetail? GetCustomizationItemDetail(string itemId, string itemType) =>
        GameManager.GetInstance().GameObjectData.CustomizationData.GetPart(itemId) is { } part
            ? new GameItemDetail(itemId, part.ActualDisplayName, part.desc, itemType, part.IconPath, part.AddressableKey, part.Rarity) : null;

    static GameItemDetail CurrencyDetail(string itemId, string currency)
    {
        // Anything but Gold uses the gem element. If the element is missing, the detail is still
        // built, with an empty description and icon.
        var element = GameElementManager.GetGameElementById(currency == Gold ? kGoldElement : kGemElement);
        return new(itemId, Name: currency, element?.Description ?? "", Type: currency, element?.Image ?? "", Rarity: kCommon);
    }

    static GameItemDetail PropDetail(string itemId, LobbyPropInfo prop, string itemType)
    {
        string name = prop.Name ?? "";
        // Without an icon URL, the name serves as the icon, as it does for pets, pods and emotes.
        string icon = string.IsNullOrEmpty(prop.IconUrl) ? name : prop.IconUrl;
        return new(itemId, name, prop.Description ?? "", itemType, icon);
    }

    /// <summary>IQ points at which an A/B test unlocks the item; null if no test does.</summary>
    int? TestUnlockPoints(string itemId)
    {
        // A negative number means that no test applies, and missing test data is mapped to the
        // same case. Zero is a valid number of points.
        int points = testData?.GetUnlockIQPointsForItem(itemId) ?? -1;
        return points >= 0 ? points : null;
    }
}
