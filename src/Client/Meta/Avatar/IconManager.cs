using Protocol;

namespace Client;

/// <summary>All small pictures by name, and the colours that go with a rarity.</summary>
public sealed class IconManager
{
    const string kPortraits = "portraits";
    const string kProfile = "{0}_PROFILE";
    const string kDefaultHero = "SHERRY";

    static readonly string[] sClassIcons = ["class_attack", "class_defense", "class_support"];
    static readonly Color[] sClassColors = [Color.Parse("#FF6A4D")!.Value, Color.Parse("#3FB4FF")!.Value, Color.Parse("#8BE04E")!.Value];

    // screens ask for heroes by their names in capitals
    readonly Dictionary<string, string> mPortraits = ReadPortraits();

    public static IconManager Instance { get; } = new();

    // every picture comes with the game
    public bool IsInitialised => true;
    public bool IsDownloadSuccess => true;

    public Sprite? GetIconSprite(string? imageName) =>
        string.IsNullOrEmpty(imageName) ? null : Content.Get<Sprite>(mPortraits.GetValueOrDefault(imageName, imageName));

    public bool ContainKey(string? imageName) => GetIconSprite(imageName) != null;

    public Sprite? GetCrateSprite(string crateName, string type = "base") => GetIconSprite($"{crateName} {type}");

    /// <summary>The whole figure, or with <paramref name="isProfile"/> only head and shoulders.</summary>
    public Sprite? GetHeroIconSprite(string heroName, bool isProfile, bool isFull = false)
    {
        var name = heroName.ToUpperInvariant();
        return GetIconSprite(isProfile && !isFull ? string.Format(kProfile, name) : name) ?? GetIconSprite(isProfile ? string.Format(kProfile, kDefaultHero) : kDefaultHero);
    }

    public Sprite? GetHeroIconSprite(IHeroAvatar heroAvatar, bool isProfile, bool isFull = false) => GetHeroIconSprite(heroAvatar.Image, isProfile, isFull);

    public void SetHeroIcon(Image? image, string heroName, bool isProfile, bool isFull = false)
    {
        if (image.IsAlive() && GetHeroIconSprite(heroName, isProfile, isFull) is { } sprite) image.Sprite = sprite;
    }

    public void SetIcon(Image? image, string name)
    {
        if (image.IsAlive() && GetIconSprite(name) is { } sprite) image.Sprite = sprite;
    }

    /// <summary>Shows the picture behind an address: one of the game's own by its name, else one from the web.</summary>
    public void DownloadAndSetIconSprite(string? imageUrl, Image? image, Action<bool>? onDownloadCompleted = null)
    {
        if (string.IsNullOrEmpty(imageUrl)) return;
        if (GetIconSprite(imageUrl) is { } own)
        {
            if (image.IsAlive()) image.Sprite = own;
            onDownloadCompleted?.Invoke(true);
            return;
        }
        FileDownloader.DownloadFile(Tarsel.Util.SHA1Encode(imageUrl), imageUrl, FileType.Image, (isDone, _, content) =>
        {
            if (isDone && content is Texture picture && image.IsAlive()) image.Sprite = new Sprite(picture);
            onDownloadCompleted?.Invoke(isDone);
        });
    }

    public Sprite? GetHeroTypeIcon(int index) => index < sClassIcons.Length ? GetIconSprite(sClassIcons[index]) : null;
    public Sprite? GetHeroTypeFlatIcon(int index) => index < sClassIcons.Length ? GetIconSprite(sClassIcons[index] + "_flat") : null;
    public Sprite? GetHeroTypeFlatPatters(int index) => index < sClassIcons.Length ? GetIconSprite(sClassIcons[index] + "_pattern") : null;
    public Color GetHeroTypeColor(int index) => index < sClassColors.Length ? sClassColors[index] : new(1, 0, 0);

    static Dictionary<string, string> ReadPortraits() =>
        Json.ReadObject(Content.Text(kPortraits) ?? "")?.ToDictionary(pair => pair.Key, pair => pair.Value as string ?? "") ?? [];
}
