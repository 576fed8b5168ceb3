/*
 * Writes facts about heroes as keyed values through BaseDataTracker and raises an update after
 * each group. The overload for a player's hero writes the hero and then its look, so it raises two
 * updates if there is a look. SetHeroUpgrade counts upgrades in total, per rarity and per hero.
 */
namespace Client;

/// <summary>Tracks what the client counts about heroes for missions: the equipped hero and skin, and new levels.</summary>
public sealed class HeroSystemDataTracker : BaseDataTracker
{
    /// <summary>
    /// The last two are prefixes: upgrades of the hero IGS-1 are counted under "hu_IGS-1".
    /// </summary>
    const string kHero = "hid", kLevel = "hlvl", kSkin = "skid", kSkinRarity = "skrty",
        kUpgrades = "hu", kUpgradeLevel = "hulvl", kRarityUpgrades = "hrty_", kHeroUpgrades = "hu_";

    public void SetHeroData(IHeroConfig heroConfig)
    {
        SetValue(kHero, heroConfig.BaseId);
        SetValue(kLevel, heroConfig.Level);
        RaiseTrackedDataUpdated();
    }

    public void SetHeroData(IPlayerHero hero)
    {
        SetHeroData(hero.Configuration);
        SetHeroSkinData(hero);
    }

    public void SetHeroSkinData(IPlayerHero hero)
    {
        if (hero.HeroAvatar is not { } look) return;
        SetValue(kSkin, look.SkinId);
        if (look.SkinData is { } skin) SetValue(kSkinRarity, skin.Rarity);
        RaiseTrackedDataUpdated();
    }

    public void SetHeroSkinData(HeroSkinData? skinData)
    {
        if (skinData is null) return;
        SetValue(kSkin, skinData.Id);
        SetValue(kSkinRarity, skinData.Rarity);
        RaiseTrackedDataUpdated();
    }

    public void SetHeroUpgrade(IHeroConfig heroConfig, int toLevel)
    {
        IncrementIntValue(kUpgrades, 1);
        // Holds the level reached last, unlike the counters around it, which grow by one.
        SetValue(kUpgradeLevel, toLevel);
        IncrementIntValue(kRarityUpgrades + heroConfig.Rarity, 1);
        IncrementIntValue(kHeroUpgrades + heroConfig.BaseId, 1);
        RaiseTrackedDataUpdated();
    }
}
