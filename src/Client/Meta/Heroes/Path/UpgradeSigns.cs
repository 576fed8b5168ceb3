namespace Client;

/// <summary>Finds image and title of an upgrade.</summary>
static class UpgradeSigns
{
    public const string Skin = "skin", Weapon = "weapon", Slot = "slot";

    public static Sprite? GetItemSprite(UpgradeTreeNodeData node, IPlayerHero hero)
    {
        var icons = IconManager.Instance;
        if (node.FirstMod is { } mod)
        {
            string weapon = mod.AppliedTo switch { "" => "", LinkedMod.Primary => "Primary ", _ => "Secondary " };
            return icons.GetIconSprite(weapon + mod.Header);
        }
        return node.TreeElement.UnlockType switch
        {
            "" => null,
            Skin => SkinOf(node) is { } skin ? icons.GetIconSprite(skin.Image + "_full") ?? icons.GetIconSprite(skin.Image) : null,
            Weapon => icons.GetIconSprite(hero.GetWeaponEquipment(1).Image),
            var kind => icons.GetIconSprite(kind),
        };
    }

    public static HeroSkinData? SkinOf(UpgradeTreeNodeData node) =>
        node.Mods is not { Count: > 0 } && node.TreeElement.UnlockType == Skin
            ? GameManager.GetInstance().SkinManager?.Configuration.GetSkin(node.TreeElement.UnlockId)
            : null;

    public static string GetHeader(UpgradeTreeNodeData node, IPlayerHero hero)
    {
        string title = node.FirstMod is { } mod ? mod.Header : node.TreeElement.UnlockType switch
        {
            Skin => SkinOf(node)?.Name ?? "",
            Weapon => hero.GetWeaponEquipment(1).Name,
            Slot => "NEW ITEM SLOT",
            _ => node.ConfigElement.Header,
        };
        return ScriptLocalization.Get(title).ToUpperInvariant();
    }
}
