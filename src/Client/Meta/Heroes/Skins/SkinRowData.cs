namespace Client;

/// <summary>A skin with what the player may do with it.</summary>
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

    /// <summary>The hero's level from which on it is sold.</summary>
    public int UnlockLevel => Skin.ItemElement?.UnlockConditions is [{ ValueKind: System.Text.Json.JsonValueKind.Object } first, ..]
        && first.TryGetProperty(kHeroLevel, out var level) && level.TryGetInt32(out int value) ? value : 0;

    public bool IsUnlocked => IsOwned() || (IsHeroOwned() ? hero.Configuration.Level : 0) >= UnlockLevel;
}
