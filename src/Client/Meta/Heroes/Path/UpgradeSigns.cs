/*
 * Chooses what stands for an upgrade on screen. Image and title follow the same order: a first
 * stat change decides if there is one, otherwise the unlock type does. Skins are looked up through
 * SkinOf, and weapons through the hero's super slot.
 */
namespace Client;

/// <summary>Finds image and title of an upgrade.</summary>
static class UpgradeSigns
{
    /// <summary>Kinds of items that upgrades unlock. The weapon is always the super weapon, since every hero has the other one from the start.</summary>
    public const string Skin = "skin", Weapon = "weapon", Slot = "slot";

    public static Sprite? GetItemSprite(UpgradeTreeNodeData node, IPlayerHero hero)
    {
        var icons = IconManager.Instance;
        if (node.FirstMod is { } mod)
        {
            // A mod for neither weapon gets no prefix; any target other than the primary one
            // counts as secondary, so "Damage" becomes "Secondary Damage".
            string weapon = mod.AppliedTo switch { "" => "", LinkedMod.Primary => "Primary ", _ => "Secondary " };
            return icons.GetIconSprite(weapon + mod.Header);
        }
        return node.TreeElement.UnlockType switch
        {
            "" => null,
            Skin => SpriteOf(SkinOf(node)),
            Weapon => icons.GetIconSprite(hero.GetWeaponEquipment(Gun.SuperSlot).Image),
            var kind => icons.GetIconSprite(kind),
        };
    }

    static Sprite? SpriteOf(HeroSkinData? skin)
    {
        if (skin is null) return null;
        var icons = IconManager.Instance;
        // Prefers the full picture and falls back to the plain one if there is none.
        return icons.GetIconSprite(skin.Image + "_full") ?? icons.GetIconSprite(skin.Image);
    }

    /// <summary>
    /// Null as well if the node has a stat change, even when its unlock type is a skin.
    /// </summary>
    public static HeroSkinData? SkinOf(UpgradeTreeNodeData node)
    {
        if (node.FirstMod is not null || node.TreeElement.UnlockType != Skin) return null;
        return GameManager.GetInstance().SkinManager?.Configuration.GetSkin(node.TreeElement.UnlockId);
    }

    public static string GetHeader(UpgradeTreeNodeData node, IPlayerHero hero) => ScriptLocalization.Get(TitleOf(node, hero)).ToUpperInvariant();

    static string TitleOf(UpgradeTreeNodeData node, IPlayerHero hero)
    {
        if (node.FirstMod is { } mod) return mod.Header;
        return node.TreeElement.UnlockType switch
        {
            Skin => SkinOf(node)?.Name ?? "",
            Weapon => hero.GetWeaponEquipment(Gun.SuperSlot).Name,
            Slot => "NEW ITEM SLOT",
            _ => node.ConfigElement.Header,
        };
    }
}
