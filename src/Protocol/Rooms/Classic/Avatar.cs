using System.Globalization;

namespace Protocol.Rooms.Classic;

/// <summary>Name and outfit of a player.</summary>
public sealed class Avatar : IAvatar
{
    // Slots in which the player's data keeps the items.
    public const string SKIN_SLOT = "skin";
    public const string HAT_SLOT = "hat";
    public const string COLOR_SLOT = "color";
    public const string PET_SLOT = "pet";
    public const string HERO_SLOT = "hero";

    // Keys in the messages of a room.
    public const string DISPLAY_NAME = "name";
    public const string COLOR = "clr";
    public const string SKIN = "skin";
    public const string HAT = "hat";
    public const string PET = "pet";

    public string DisplayName { get; set; } = "";
    public string Hat { get; set; } = "";

    /// <summary>Id of the hero as whom the player appears, or of the default skin.</summary>
    public string HeroId { get; set; } = "";
    public int Color { get; set; }
    public string Pet { get; set; } = "";

    /// <summary>Always empty. Only a <see cref="Hero"/> has a skin of its own.</summary>
    public string SkinId { get; set; } = "";

    public Avatar()
    {
    }

    /// <param name="equippedItems">Item ids by slot, as in the player's data.</param>
    public Avatar(IEnumerable<KeyValuePair<string, string>>? equippedItems) => Update(equippedItems);

    public void Update(IEnumerable<KeyValuePair<string, string>>? equippedItems)
    {
        if (equippedItems is null) return;
        var items = equippedItems.ToList();
        if (items.Count == 0) return;
        UpdateWithSkinAndHat(items);
        foreach (var (slot, item) in items)
            if (slot == COLOR_SLOT) Color = ColourOf(item);
        SetDefaultsForEmptyData();
    }

    /// <summary>Takes over skin, hat and pet, but not the colour.</summary>
    public void UpdateWithSkinAndHat(IEnumerable<KeyValuePair<string, string>>? equippedItems)
    {
        foreach (var (slot, item) in equippedItems ?? [])
        {
            // A player's data contains both slots, the skin after the hero. So the skin decides.
            if (slot is SKIN_SLOT or HERO_SLOT) HeroId = item;
            else if (slot == HAT_SLOT) Hat = item;
            else if (slot == PET_SLOT) Pet = item;
        }
    }

    public void SetDefaultsForEmptyData()
    {
        if (HeroId.Length == 0) HeroId = EquippedItem.DefaultSkin;
        if (Hat.Length == 0) Hat = EquippedItem.DefaultHat;
    }

    /// <summary>
    /// Reads an outfit from item ids by slot, for chats and lists of friends. There, players appear as the hero with whom they fight, not in the outfit of
    /// the skin slot.
    /// </summary>
    public static Avatar FromDictionary(IReadOnlyDictionary<string, object?> items)
    {
        return new Avatar { Hat = Item(HAT_SLOT), HeroId = Item(HERO_SLOT), Pet = Item(PET_SLOT), Color = ColourOf(Item(COLOR_SLOT)) };

        string Item(string slot)
        {
            if (!items.TryGetValue(slot, out object? id)) return EquippedItem.None;
            // An empty id also stands for no item.
            return id as string ?? "";
        }
    }

    /// <summary>Returns the default outfit in a random colour. The last colour is left out, unless it is the only one.</summary>
    public static Avatar GetDefaultAvatar(string name, int totalColors) => new()
    {
        DisplayName = name,
        Color = Random.Shared.Next(Math.Max(1, totalColors - 1)),
        Hat = EquippedItem.DefaultHat,
        HeroId = EquippedItem.DefaultSkin,
        Pet = EquippedItem.None,
    };

    public Dictionary<string, string> ToEquippedItems() => new()
    {
        [HAT_SLOT] = Hat,
        [SKIN_SLOT] = HeroId,
        [COLOR_SLOT] = Color.ToString(CultureInfo.InvariantCulture),
        [PET_SLOT] = Pet,
    };

    public Avatar Clone() => new Avatar().WithSFS(ToSFS());

    public Avatar CloneWithColor(int color)
    {
        Avatar copy = Clone();
        copy.Color = color;
        return copy;
    }

    public Avatar CloneWithHat(string hat)
    {
        Avatar copy = Clone();
        copy.Hat = hat;
        return copy;
    }

    public Avatar CloneWithSkin(string skin)
    {
        Avatar copy = Clone();
        copy.HeroId = skin;
        return copy;
    }

    public Avatar CloneWithPet(string pet)
    {
        Avatar copy = Clone();
        copy.Pet = pet;
        return copy;
    }

    public KeyValues ToSFS()
    {
        KeyValues sfsObj = new KeyValues(capacity: 5)
            .PutUtf(DISPLAY_NAME, DisplayName)
            .PutUtf(HAT, Hat)
            .PutUtf(SKIN, HeroId)
            .PutByte(COLOR, (byte)Color);
        return Pet.Length == 0 ? sfsObj : sfsObj.PutUtf(PET, Pet);
    }

    public Avatar WithSFS(KeyValues sfsObj)
    {
        DisplayName = sfsObj.GetText(DISPLAY_NAME) ?? "";
        Hat = sfsObj.GetText(HAT) ?? "";
        HeroId = sfsObj.GetText(SKIN) ?? "";
        Color = sfsObj.GetByte(COLOR);
        Pet = sfsObj.GetText(PET) ?? "";
        SetDefaultsForEmptyData();
        return this;
    }

    public static KeyValues ToSFSWithOnlyColor(int color) => new KeyValues(capacity: 1).PutByte(COLOR, (byte)color);
    public static KeyValues ToSFSWithOnlyHat(string hat) => new KeyValues(capacity: 1).PutUtf(HAT, hat);
    public static KeyValues ToSFSWithOnlySkin(string skin) => new KeyValues(capacity: 1).PutUtf(SKIN, skin);

    public bool IsHatEquipped() => EquippedItem.IsChosen(Hat, EquippedItem.DefaultHat);
    public bool IsHeroEquipped() => EquippedItem.IsChosen(HeroId, EquippedItem.DefaultSkin);
    public bool IsPetEquipped() => EquippedItem.IsChosen(Pet, EquippedItem.None);

    // The text may come from another player. If it is no number, the first colour is used.
    static int ColourOf(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int colour) ? colour : 0;
}
