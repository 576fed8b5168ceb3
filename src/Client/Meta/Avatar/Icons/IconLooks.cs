/*
 * Looks up colours and sprites in the tables of IconManager, by rarity, by type or by index. The
 * getters share a few helpers at the end of the class and differ mainly in the table they read and
 * in what they return when nothing matches. Colours then fall back to a fixed colour, while most
 * sprites become null, so callers must be ready for that. ShowRarity is the entry point for panels
 * and converts the rarity to lower case itself.
 */
namespace Client;

/// <summary>Finds colours and images in the tables of <see cref="IconManager"/>. Names of rarities must be in lower case.</summary>
public static class IconLooks
{
    static readonly Color green = new(0, 1, 0), red = new(1, 0, 0);

    extension(IconManager icons)
    {
        /// <summary>Colours of the gradient on iconic cards, at 0, 1/3, 2/3 and 1.</summary>
        public List<Color> IconicColors => icons.Tables.IconicColors;

        // The spinner falls back to green if its table has no row for the rarity, while the other
        // rarity colours fall back to white.
        public Color GetSpinnerRairtyColor(string rarity) => Find(icons.Tables.SpinnerRairtyColors, rarity)?.RarityColor ?? green;
        public Color GetSpinnerRairtyGredientColor(string rarity) => Find(icons.Tables.SpinnerRairtyColors, rarity)?.RarityGredinetColor ?? green;

        public Color GetRairtyColor(string rarity) => Find(icons.Tables.RairtyColors, rarity)?.RarityColor ?? Color.White;
        public Color GetRairtyGredientColor(string rarity) => Find(icons.Tables.RairtyColors, rarity)?.RarityGredinetColor ?? Color.White;
        public Color GetRairtyHeaderColor(string rarity) => Find(icons.Tables.RairtyColors, rarity)?.RarityHeaderColor ?? Color.White;
        public Sprite? GetRairtySprites(string rarity) => Find(icons.Tables.RairtyColors, rarity)?.Sprite;

        public Color GetQuorrelRarityColors(string rarity) => Find(icons.Tables.QuorrelRairtyColors, rarity)?.RarityColor ?? Color.White;
        public Color GetQuorrelRarityTitleColors(string rarity) => Find(icons.Tables.QuorrelRairtyColors, rarity)?.RarityTitleColor ?? Color.White;
        public Color GetQuorrelRarityGredientColors(string rarity) => Find(icons.Tables.QuorrelRairtyColors, rarity)?.RarityGredinetColor ?? Color.White;

        public Color GetHeroCardTopGredientColors(string rarity) => Find(icons.Tables.HeroCardRairtyColors, rarity)?.RarityTopColor ?? Color.White;
        public Color GetHeroCardBottomGredientColors(string rarity) => Find(icons.Tables.HeroCardRairtyColors, rarity)?.RarityBottomColor ?? Color.White;
        public Color GetHeroCardTopGredientColorsRoleReveal(string rarity) =>
            Find(icons.Tables.HeroCardRairtyColorsRoleReveal, rarity)?.RarityTopColor ?? Color.White;
        public Color GetHeroCardBottomGredientColorsRoleReveal(string rarity) =>
            Find(icons.Tables.HeroCardRairtyColorsRoleReveal, rarity)?.RarityBottomColor ?? Color.White;

        // An unknown type gets the colours of the first row, so the order of rows in both store
        // tables matters.
        public StoreColorInfo GetStoreCardColorData(string type) => FindOrFirst(icons.Tables.StoreCardColorData, type);
        public StoreColorInfo GetOfferPopupColorData(string type) => FindOrFirst(icons.Tables.OfferPopupColorData, type);

        // Returns a new, unfilled object if no row matches, so callers needn't check for null.
        public PodRarityInfo GetPodRarityInfo(string itemRarity) => icons.Tables.PodRairtyLayout.Find(row => row.ItemRarity == itemRarity) ?? new();
        public CharacterColorInfo GetCharacterColorInfo(ItemRarity rarity) => icons.Tables.CharColorList.Find(row => row.Rarity == rarity) ?? new();

        // The index is the position in HeroTypes, so reordering that table changes the look of the
        // hero classes. A negative or too large index gives null here, and red for the colour.
        public Sprite? GetHeroTypeIcon(int index) => icons.Tables.HeroTypes.ElementAtOrDefault(index)?.HeroTypeIcons;
        public Sprite? GetHeroTypeFlatIcon(int index) => icons.Tables.HeroTypes.ElementAtOrDefault(index)?.HeroTypeFlatIcon;
        public Sprite? GetHeroTypeFlatPatters(int index) => icons.Tables.HeroTypes.ElementAtOrDefault(index)?.HeroTypeFlatPatterns;
        public Color GetHeroTypeColor(int index) => icons.Tables.HeroTypes.ElementAtOrDefault(index)?.HeroTypeColor ?? red;

        // Falls back to the first image if the index is out of range or its entry is null; the
        // result is null only if there is no first image either.
        public Sprite? GetOfferImages(int index) => icons.Tables.OfferImages.ElementAtOrDefault(index) ?? icons.Tables.OfferImages.FirstOrDefault();
        public Color GetGureentedCardColor(int index) => At(icons.Tables.GurenteedCardColorList, index);
        public Color GetGureentedCardTxtColor(int index) => At(icons.Tables.GurenteedCardTxtColorList, index);

        // Makes the background under the given parent, or does nothing and returns null if the
        // index has no entry.
        public Node? SetStarBackground(int index, Node parent) => icons.Tables.StarBackgrounds.ElementAtOrDefault(index)?.Make(parent);

        // Uses the player's own inventory. Without a HeroManager the inventory is null, and so is
        // the result.
        public Sprite? GetProfileFrame() => icons.GetProfileFrame(GameManager.GetInstance().HeroManager?.ItemInventory);

        /// <summary>The best profile frame that the player owns; null if there is none.</summary>
        public Sprite? GetProfileFrame(IPlayerItemInventory? inventory)
        {
            if (inventory == null) return null;
            // Frames and images are listed in the same order, the best one first.
            int best = icons.Tables.FrameList.FindIndex(inventory.IsItemOwned);
            // The position in FrameList is reused for FameSprite. If the player owns the frames at
            // 1 and 3, best is 1 and the second sprite is returned. If none is owned, best is -1,
            // which gives null.
            return icons.Tables.FameSprite.ElementAtOrDefault(best);
        }
    }

    extension(Panel panel)
    {
        /// <summary>Tints the panel in the colours of a rarity.</summary>
        public void ShowRarity(string rarity)
        {
            // The lookup compares exact text, so "Rare" would miss a row named "rare" and turn the
            // panel white.
            string key = rarity.ToLowerInvariant();
            panel.Tint(IconManager.Instance.GetRairtyGredientColor(key), IconManager.Instance.GetRairtyColor(key));
        }
    }

    /// <summary>
    /// The row types are separate classes, so each table has its own overload. The first matching
    /// row wins, and null lets the getter choose its fallback.
    /// </summary>
    static SpinRarityLayoutColor? Find(List<SpinRarityLayoutColor> table, string rarity) => table.Find(row => row.ItemRarity == rarity);
    static RarityLayoutColor? Find(List<RarityLayoutColor> table, string rarity) => table.Find(row => row.ItemRarity == rarity);
    static HeroCardColor? Find(List<HeroCardColor> table, string rarity) => table.Find(row => row.ItemRarity == rarity);
    /// <summary>
    /// Tries the row of that type, then the first row, and finally a new StoreColorInfo if the
    /// table is empty or the row has no colours.
    /// </summary>
    static StoreColorInfo FindOrFirst(List<StoreCard> table, string type) =>
        (table.Find(row => row.Type == type) ?? table.FirstOrDefault())?.ColorInfo ?? new();
    /// <summary>
    /// Checks the range itself because ElementAtOrDefault would give the default of Color instead
    /// of white. With three colours, 0 to 2 are valid, and -1 or 3 gives white.
    /// </summary>
    static Color At(List<Color> colors, int index) => index >= 0 && index < colors.Count ? colors[index] : Color.White;
}
