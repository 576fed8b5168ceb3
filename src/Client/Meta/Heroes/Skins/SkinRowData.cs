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

    /// <summary>The hero's level from which the skin can be bought.</summary>
    public int UnlockLevel => Skin.ItemElement?.UnlockConditions is [{ ValueKind: System.Text.Json.JsonValueKind.Object } first, ..]
        && first.TryGetProperty(kHeroLevel, out var level) && level.TryGetInt32(out int value) ? value : 0;

    /// <summary>True while a season pass is running that contains the skin. It can't be bought then.</summary>
    public bool isBattelPassExclusive => GameSettingsManager.ConfigDetails.BattlepassExclusiveHero?.Contains(Skin.Id) == true
        && Game.BattlePassManager.Current is { HasEnded: false };

    public bool IsUnlocked => IsOwned() || (!isBattelPassExclusive && (IsHeroOwned() ? hero.Configuration.Level : 0) >= UnlockLevel);

    /// <summary>Explains to the player why the skin can't be bought yet.</summary>
    public string LockText => isBattelPassExclusive
        ? ScriptLocalization.Get("BATTLE PASS EXCLUSIVE SKIN")
        : ScriptLocalization.Format("UNLOCK AT STAR LEVEL {0}", UnlockLevel);
}
