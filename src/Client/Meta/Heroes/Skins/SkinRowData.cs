namespace Client;

/// <summary>A skin in the list, and whether the player owns it or can buy it.</summary>
public sealed class SkinRowData(IPlayerHero hero, HeroSkinData skin) : Data
{
    const string kHeroLevel = "hlvl";

    public HeroSkinData Skin { get; } = skin;
    public string HeroName => hero.Configuration.HeroName;
    public string BaseHeroId => hero.BaseId;
    public string Name => ScriptLocalization.Get(Skin.Name);

    static GameManager Game => GameManager.GetInstance();

    public bool IsOwned() => Skin.IsDefault || PurchaseManager.Instance.IsItemPurchased(Skin.Id);
    public bool IsEquipped() => Game.SkinManager!.Inventory.IsSkinEquipped(Skin);
    public bool IsHeroOwned() => Game.HeroManager!.CurrentHeroInventory!.IsHeroUnlocked(hero.Configuration);

    /// <summary>The level that the hero needs before the skin can be bought; 0 if any level will do.</summary>
    public int UnlockLevel
    {
        get
        {
            if (Skin.ItemElement?.UnlockConditions is not [{ ValueKind: System.Text.Json.JsonValueKind.Object } first, ..]) return 0;
            return first.TryGetProperty(kHeroLevel, out var level) && level.TryGetInt32(out int value) ? value : 0;
        }
    }

    /// <summary>True if the skin can't be bought now, since it is a reward of the running season pass.</summary>
    public bool isBattelPassExclusive => GameSettingsManager.ConfigDetails.BattlepassExclusiveHero?.Contains(Skin.Id) == true
        && Game.BattlePassManager.Current is { HasEnded: false };

    public bool IsUnlocked
    {
        get
        {
            if (IsOwned()) return true;
            if (isBattelPassExclusive) return false;
            int heroLevel = IsHeroOwned() ? hero.Configuration.Level : 0;
            return heroLevel >= UnlockLevel;
        }
    }

    /// <summary>Explains to the player why the skin can't be bought yet.</summary>
    public string LockText => isBattelPassExclusive
        ? ScriptLocalization.Get("BATTLE PASS EXCLUSIVE SKIN")
        : ScriptLocalization.Format("UNLOCK AT STAR LEVEL {0}", UnlockLevel);
}
