using System.Globalization;

namespace Client;

/// <summary>Images, colours and texts that the screens use for heroes.</summary>
static class HeroLook
{
    static readonly Material sLocked = new("Locked");

    /// <summary>The material for what the player doesn't have yet; null for everything else.</summary>
    public static Material? LockedIf(bool isLocked) => isLocked ? sLocked : null;

    /// <summary>The rarity that players see. Free heroes are shown as common, and common ones as uncommon.</summary>
    public static ItemRarity ShownRarity(IHeroConfig hero) => Rarity.Parse(QZ_UtilityClass.GetRarity(hero.Rarity.ToLowerInvariant()));

    public static string RarityLabel(IHeroConfig hero) => ScriptLocalization.Get(Key(ShownRarity(hero))).ToUpperInvariant();

    public static string Key(ItemRarity rarity) => rarity.ToString().ToLowerInvariant();

    public static Color TextColor(ItemRarity rarity) => IconManager.Instance.GetQuorrelRarityTitleColors(Key(rarity));

    /// <summary>Gives a card, or the plate below it, the pattern and the colours of a rarity.</summary>
    public static void SetTextureColor(Panel card, ItemRarity rarity, string kind = "card")
    {
        string key = Key(rarity);
        card.Style = $"{kind}-{key}";
        card.Tint(IconManager.Instance.GetQuorrelRarityGredientColors(key), IconManager.Instance.GetQuorrelRarityColors(key));
    }

    /// <summary>Colours of the light behind a hero of that rarity, from bottom to top.</summary>
    public static Gradient Backdrop(ItemRarity rarity) => new()
    {
        Colors = [(0, IconManager.Instance.GetHeroCardBottomGredientColors(Key(rarity))), (1, IconManager.Instance.GetHeroCardTopGredientColors(Key(rarity)))],
    };

    public static string Number(float value) => MathF.Round(value).ToString(CultureInfo.InvariantCulture);

    /// <summary>Number of shots in the magazine. For a super weapon, the shots in all magazines, rounded up to whole bursts.</summary>
    public static int Shots(Gun gun)
    {
        if (gun.WeaponStats is not { } stats) return 0;
        float magazine = stats.GetStat(StatId.MAG_SIZE).Value;
        if (gun.Slot == Gun.PrimarySlot) return (int)MathF.Round(magazine);
        int total = (int)MathF.Round(magazine * (1 + stats.GetStat(StatId.INIT_AMMO_MAGS).Value));
        int burst = (int)MathF.Round(stats.GetStat(StatId.BURST_LENGTH).Value);
        if (burst == 0) return 0;
        int bursts = (total + burst - 1) / burst;
        return bursts * burst;
    }

    /// <summary>Full-length image of the hero in the equipped skin, or in the default look.</summary>
    public static Sprite? Figure(IPlayerHero hero)
    {
        var icons = IconManager.Instance;
        var inSkin = hero.HeroAvatar?.SkinData is { } skin ? icons.GetIconSprite(skin.Image + "_full") : null;
        return inSkin ?? icons.GetHeroIconSprite(hero.Configuration.HeroName, isProfile: false, isFull: true);
    }

    public static Sprite? Token(IHeroConfig hero) => IconManager.Instance.GetIconSprite("token_" + hero.HeroName.ToLowerInvariant());

    /// <summary>Shows the tokens that the player has and needs for the next level. The bar is green if <paramref name="isEnough"/> is true.</summary>
    public static void ShowTokens(Slider bar, Label text, int have, int cost, bool isEnough)
    {
        bar.Max = Math.Max(cost, 1);
        bar.Value = have;
        bar.Style = isEnough ? "lime" : "sun";
        text.Text = $"{have} / {cost}";
    }

    /// <summary>Number of tokens that the player needs: the cost of the next level, or a single token to unlock the hero.</summary>
    public static int TokensFor(int levelCost, bool isUnlocked) => isUnlocked ? levelCost : 1;

    /// <summary>Increase in percent of the current value.</summary>
    public static int Gain(float current, float next) => current == 0 ? 0 : (int)MathF.Round((next - current) / current * 100);

    public static void Pulse(Node node, float from, float to, float time)
    {
        Tween.StopAll(node);
        node.Scale = new(from);
        node.ScaleTo(to, to, time).With(Ease.InOutSine).Loop(times: -1, LoopKind.Back);
    }
}
