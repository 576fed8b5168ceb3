namespace Client;

/// <summary>Checks that the items of the wardrobe have an image, a name and a way to get them, and that the figure can wear the hats and skins.</summary>
sealed class WardrobeCheck : IChecksContent
{
    const string kParts = "jsons/zor_customization", kEmotes = "jsons/zor_emotes", kPets = "jsons/zor_pets", kPods = "\"pods\"";
    const string kOutfits = "jsons/skins", kLevels = "jsons/zor_level";

    /// <summary>Tables with the rules by which players get items.</summary>
    static readonly string[] sTables = ["players", "crates", "pass", "tasks", "events", "calendar"];

    public IEnumerable<string> FindProblems()
    {
        if (ConfigFile.Parse<CustomizatonInfo>(Content.Text(kParts)) is not { } wardrobe
            || ConfigFile.Parse<EmoteConfigData>(Content.Text(kEmotes)) is not { } emotes) return ["The wardrobe can't be read"];
        string pets = Content.Text(kPets) ?? "";
        // Only the part from the pods on says how to get a pet. The list before it names every pet.
        int startOfPods = Math.Max(0, pets.IndexOf(kPods, StringComparison.Ordinal));
        string sources = string.Concat(sTables.Select(MatchRules.TextOf)) + Content.Text(kLevels) + pets[startOfPods..];
        var clothes = wardrobe.Hats.Concat(wardrobe.Skins).Where(part => !part.IsHidden).ToList();
        var partFaults = clothes.Concat(wardrobe.Pets).SelectMany(part => FindFaults(part.Id, part.IconPath, part.DisplayName));
        var emoteFaults = emotes.Emotes.SelectMany(emote => FindFaults(emote.Id, emote.Image, emote.Name));
        var figureFaults = clothes.SelectMany(FindFigureFaults);
        HashSet<string> known = [.. clothes.Select(part => part.Id), .. emotes.Emotes.Select(emote => emote.Id)];
        return [.. partFaults, .. emoteFaults, .. figureFaults, .. FindUnusableItems(known)];

        IEnumerable<string> FindFaults(string id, string imageName, string? name)
        {
            if (Content.Get<Sprite>(imageName) is null) yield return $"{id}: there is no picture {imageName}";
            if (Texts.Find(name ?? "") is null) yield return $"{id}: its name {name} is no text";
            if (!sources.Contains($"\"{id}\"", StringComparison.Ordinal)) yield return $"{id}: nobody can ever get it";
        }
    }

    /// <summary>Finds items in crates that are neither in the wardrobe nor outfits of heroes.</summary>
    static IEnumerable<string> FindUnusableItems(HashSet<string> known)
    {
        string outfits = Content.Text(kOutfits) ?? "";
        foreach (string item in MatchRules.Of<CrateRow>().ExtraItems)
            if (!known.Contains(item) && !outfits.Contains($"\"{item}\"", StringComparison.Ordinal)) yield return $"crates: nobody can wear {item}";
    }

    static IEnumerable<string> FindFigureFaults(PartInfo part)
    {
        var figure = part.isAddressable ? Content.Get<SkeletonData>(part.AddressableKey) : AvatarManager.Instance.DefaultAsset;
        bool isBare = part.Id is CustomizatonInfo.DefaultHatId or CustomizatonInfo.DefaultSkinId;
        if (!isBare && figure?.Skins.Contains(part.Name) != true) yield return $"{part.Id}: the figure can't wear {part.Name}";
    }
}
