using Protocol;
using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Finds icons by name. Those that weren't loaded at the start are read from the game's content when needed.</summary>
public sealed class IconManager : MonoBehaviorSingletonPersistentOnCreate<IconManager>
{
    const string starCrateLabel = "qv_crate", currencyIconLabel = "currency_icon", starIconsLabel = "qv_icons";
    const string downloadStartEvent = "icon_asset_download_start", downloadCompleteEvent = "icon_asset_download_complete";
    const string kPortraits = "portraits", kProfile = "_PROFILE", kDefaultHero = "SHERRY";

    readonly List<Sprite> Icons = [], LocalIcons = [];
    readonly Dictionary<string, Sprite> IconsDictionary = [];
    // Names of the images for portraits, by the names that screens request, such as ROCCO_PROFILE.
    readonly Dictionary<string, string> mPortraits = ReadPortraits();

    public bool IsInitialised { get; private set; }
    public bool IsDownloadSuccess { get; private set; } = true;

    public IconTables Tables => Content.Get<IconTables>(nameof(IconTables)) ?? new();

    /// <summary>Loads the icons of crates and currencies.</summary>
    public async Task LoadLocalAssets()
    {
        LocalIcons.Clear();
        await AddressablesUtility.LoadAddressableByLabel(starCrateLabel, LocalIcons, OnLabelLoaded);
        await AddressablesUtility.LoadAddressableByLabel(currencyIconLabel, LocalIcons, OnLabelLoaded);
    }

    /// <summary>Loads the icons of crates and currencies, and the portraits of heroes.</summary>
    public async Task DownloadAssets()
    {
        IsInitialised = false;
        IsDownloadSuccess = true;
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

    /// <summary>
    /// Returns the icon of that name, or the portrait of the hero of that name if <paramref name="isProfile"/> is set. An empty name stands for the
    /// default hero.
    /// </summary>
    public Sprite? GetIconSprite(string? fileName, bool isProfile)
    {
        if (string.IsNullOrEmpty(fileName)) return GetHeroIconSprite(kDefaultHero, isProfile);
        return GetIconSprite(isProfile ? fileName.ToUpperInvariant() + kProfile : fileName);
    }

    public bool ContainKey(string? imageName) => GetIconSprite(imageName) != null;

    public Sprite? GetCrateSprite(string crateName, string type = "base") => GetIconSprite($"{crateName} {type}");

    public Sprite? LoadIconFromAdressable(string imageName)
    {
        string fileName = mPortraits.GetValueOrDefault(imageName, imageName);
        var sprite = Content.Get<Sprite>(fileName);
        if (sprite != null) IconsDictionary[imageName] = sprite;
        return sprite;
    }

    /// <summary>
    /// Returns an image of a hero: head and shoulders if only <paramref name="isProfile"/> is set, else the whole figure. If there is no such image, returns
    /// that of the default hero.
    /// </summary>
    public Sprite? GetHeroIconSprite(string heroName, bool isProfile, bool isFull = false)
    {
        bool showsHead = isProfile && !isFull;
        string ending = showsHead ? kProfile : "";
        return GetIconSprite(heroName.ToUpperInvariant() + ending) ?? GetIconSprite(kDefaultHero + ending);
    }

    public Sprite? GetHeroIconSprite(IHeroAvatar heroAvatar, bool isProfile, bool isFull = false) => GetHeroIconSprite(heroAvatar.Image, isProfile, isFull);

    public Sprite? GetHeroIconSpriteByActor(Actor? actor, bool isProfile, bool isFull = false)
    {
        var hero = actor?.GetHeroData()?.GetPlayerHero() ?? actor?.Avatar()?.GetPlayerHero();
        if (hero == null) return GetHeroIconSprite(kDefaultHero, isProfile, isFull);
        // Portraits show the hero without a skin.
        string name = (isProfile ? hero.Configuration.HeroName : hero.HeroAvatar?.Image) ?? "";
        string iconName = isFull ? GetHeroIconName(hero.Configuration, name) : name;
        return GetHeroIconSprite(iconName, isProfile, isFull);
    }

    /// <summary>Returns the name if there is an icon for it, else the icon name of the hero's first skin.</summary>
    public string GetHeroIconName(IHeroConfig hero, string name)
    {
        if (ContainKey(name.ToUpperInvariant())) return name;
        var firstSkin = GameManager.GetInstance().SkinManager?.Configuration.GetSupportedSkins(hero.BaseId).FirstOrDefault();
        return firstSkin?.Image ?? name;
    }

    public void SetHeroIcon(Image? image, string heroName, bool isProfile, bool isFull = false) => Show(image, GetHeroIconSprite(heroName, isProfile, isFull));

    public void SetHeroIcon(Image? image, Actor? actor, bool isProfile, bool isFull = false)
    {
        if (image.IsAlive()) image.Sprite = GetHeroIconSpriteByActor(actor, isProfile, isFull);
    }

    public void SetIcon(Image? image, string name, bool isProfile = false)
    {
        // An empty name stands for the default hero only if a portrait is wanted.
        var sprite = isProfile ? GetIconSprite(name, isProfile: true) : GetIconSprite(name);
        Show(image, sprite);
    }

    /// <summary>
    /// Shows an icon of the game, or downloads one from a web address. The download isn't shown if the image got another sprite in the meantime.
    /// </summary>
    /// <param name="onDownloadCompleted">Receives whether there is such an icon. Not called if the address is empty.</param>
    public void DownloadAndSetIconSprite(string? imageUrl, Image? image, Action<bool>? onDownloadCompleted = null)
    {
        // An empty address counts as a request, too: an earlier download that is still under way must not be shown any more.
        if (image != null) image.SpriteRequests++;
        int ownRequest = image?.SpriteRequests ?? 0;
        if (string.IsNullOrEmpty(imageUrl)) return;
        if (IsOnTheWeb(imageUrl)) FileDownloader.DownloadFile(Util.SHA1Encode(imageUrl), imageUrl, FileType.Image, OnDownloaded);
        else Done(GetIconSprite(imageUrl));

        void OnDownloaded(bool isSuccess, string fileName, object? content) => Done(content is Texture texture ? new Sprite(texture) : null);

        void Done(Sprite? sprite)
        {
            bool isReplaced = image != null && image.SpriteRequests != ownRequest;
            if (!isReplaced) Show(image, sprite);
            onDownloadCompleted?.Invoke(sprite != null);
        }
    }

    public static bool IsOnTheWeb(string address) => address.StartsWith("http", StringComparison.Ordinal);

    /// <summary>Opens or closes the loading screen, for screens that must wait for an image from the web.</summary>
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
