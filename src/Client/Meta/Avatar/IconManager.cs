using Protocol;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>All small pictures by name. They come with the game, so one that was not loaded at the start is there at once too.</summary>
public sealed class IconManager : MonoBehaviorSingletonPersistentOnCreate<IconManager>
{
    const string starCrateLabel = "qv_crate", currencyIconLabel = "currency_icon", starIconsLabel = "qv_icons";
    const string downloadStartEvent = "icon_asset_download_start", downloadCompleteEvent = "icon_asset_download_complete";
    const string kPortraits = "portraits", kProfile = "_PROFILE", kDefaultHero = "SHERRY";

    readonly List<Sprite> Icons = [], LocalIcons = [];
    readonly Dictionary<string, Sprite> IconsDictionary = [];
    // screens ask for heroes by their names in capitals
    readonly Dictionary<string, string> mPortraits = ReadPortraits();

    public bool IsInitialised { get; private set; }
    public bool IsDownloadSuccess { get; private set; } = true;

    public IconTables Tables => Content.Get<IconTables>(nameof(IconTables)) ?? new();

    /// <summary>Crates and currencies, which keep their place when another picture has the same name.</summary>
    public async Task LoadLocalAssets()
    {
        LocalIcons.Clear();
        await AddressablesUtility.LoadAddressableByLabel(starCrateLabel, LocalIcons, OnLabelLoaded);
        await AddressablesUtility.LoadAddressableByLabel(currencyIconLabel, LocalIcons, OnLabelLoaded);
    }

    /// <summary>Loads all labels, so that a second run also mends what the first one missed.</summary>
    public async Task DownloadAssets()
    {
        (IsInitialised, IsDownloadSuccess) = (false, true);
        bool isNew = GameManager.GetInstance().IsFirstMatch();
        await LoadLocalAssets();
        if (isNew) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(downloadStartEvent);
        Icons.Clear();
        await AddressablesUtility.LoadAddressableByLabel(starIconsLabel, Icons, OnLabelLoaded);
        if (isNew && IsDownloadSuccess) GameAnalyticsEventTracker.Instance.LogFTUEFunnel(downloadCompleteEvent);
        IconsDictionary.Clear();
        foreach (var sprite in LocalIcons.Concat(Icons)) IconsDictionary.TryAdd(sprite.Name, sprite);
        IsInitialised = true;
    }

    public Sprite? GetIconSprite(string? imageName) =>
        string.IsNullOrEmpty(imageName) ? null : IconsDictionary.GetValueOrDefault(imageName) ?? LoadIconFromAdressable(imageName);

    /// <summary>With <paramref name="isProfile"/> head and shoulders of the hero of that name; without a name the default hero.</summary>
    public Sprite? GetIconSprite(string? fileName, bool isProfile) => string.IsNullOrEmpty(fileName)
        ? GetHeroIconSprite(kDefaultHero, isProfile)
        : GetIconSprite(isProfile ? fileName.ToUpperInvariant() + kProfile : fileName);

    public bool ContainKey(string? imageName) => GetIconSprite(imageName) != null;

    public Sprite? GetCrateSprite(string crateName, string type = "base") => GetIconSprite($"{crateName} {type}");

    public Sprite? LoadIconFromAdressable(string imageName) =>
        Content.Get<Sprite>(mPortraits.GetValueOrDefault(imageName, imageName)) is { } sprite ? IconsDictionary[imageName] = sprite : null;

    /// <summary>The whole figure, or with <paramref name="isProfile"/> only head and shoulders.</summary>
    public Sprite? GetHeroIconSprite(string heroName, bool isProfile, bool isFull = false)
    {
        var ending = isProfile && !isFull ? kProfile : "";
        return GetIconSprite(heroName.ToUpperInvariant() + ending) ?? GetIconSprite(kDefaultHero + ending);
    }

    public Sprite? GetHeroIconSprite(IHeroAvatar heroAvatar, bool isProfile, bool isFull = false) => GetHeroIconSprite(heroAvatar.Image, isProfile, isFull);

    public Sprite? GetHeroIconSpriteByActor(Actor? actor, bool isProfile, bool isFull = false)
    {
        if ((actor?.GetHeroData()?.GetPlayerHero() ?? actor?.Avatar()?.GetPlayerHero()) is not { } hero)
            return GetHeroIconSprite(kDefaultHero, isProfile, isFull);
        var name = isProfile ? hero.Configuration.HeroName : hero.HeroAvatar?.Image ?? "";
        return GetHeroIconSprite(isFull ? GetHeroIconName(hero.Configuration, name) : name, isProfile, isFull);
    }

    /// <summary>That name if there is a picture of it, else the picture of the hero's first skin.</summary>
    public string GetHeroIconName(IHeroConfig hero, string name) => ContainKey(name.ToUpperInvariant())
        ? name
        : GameManager.GetInstance().SkinManager?.Configuration.GetSupportedSkins(hero.BaseId).FirstOrDefault()?.Image ?? name;

    public void SetHeroIcon(Image? image, string heroName, bool isProfile, bool isFull = false) => Show(image, GetHeroIconSprite(heroName, isProfile, isFull));

    public void SetHeroIcon(Image? image, Actor? actor, bool isProfile, bool isFull = false)
    {
        if (image.IsAlive()) image.Sprite = GetHeroIconSpriteByActor(actor, isProfile, isFull);
    }

    public void SetIcon(Image? image, string name, bool isProfile = false) => Show(image, isProfile ? GetIconSprite(name, isProfile) : GetIconSprite(name));

    /// <summary>Shows the picture behind an address: one of the game's own by its name, else one from the web, if it is still wanted by then.</summary>
    public void DownloadAndSetIconSprite(string? imageUrl, Image? image, Action<bool>? onDownloadCompleted = null)
    {
        int wish = image == null ? 0 : ++image.Wishes;
        if (string.IsNullOrEmpty(imageUrl)) return;
        if (!IsOnTheWeb(imageUrl)) Done(GetIconSprite(imageUrl));
        else
            FileDownloader.DownloadFile(Util.SHA1Encode(imageUrl), imageUrl, FileType.Image,
                (_, _, content) => Done(content is Texture picture ? new Sprite(picture) : null));

        void Done(Sprite? sprite)
        {
            if (image?.Wishes == wish) Show(image, sprite);
            onDownloadCompleted?.Invoke(sprite != null);
        }
    }

    public static bool IsOnTheWeb(string address) => address.StartsWith("http", StringComparison.Ordinal);

    /// <summary>For whoever can't go on without a picture from the web.</summary>
    public void ShowloadingScreen(bool show)
    {
        if (!show) UIManager.Instance.PopLoadingScreen();
        else if (!UIManager.Instance.IsOpen(ScreenId.LoadingAnimUIScreenId)) UIManager.Instance.PushLoadingScreen(isScene: false);
    }

    void OnLabelLoaded(bool isLoaded) => IsDownloadSuccess &= isLoaded;

    static void Show(Image? image, Sprite? sprite)
    {
        if (image.IsAlive() && sprite != null) image.Sprite = sprite;
    }

    static Dictionary<string, string> ReadPortraits() =>
        Json.ReadObject(Content.Text(kPortraits) ?? "")?.ToDictionary(pair => pair.Key, pair => pair.Value as string ?? "") ?? [];
}
