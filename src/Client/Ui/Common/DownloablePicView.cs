namespace Client;

/// <summary>An image that may have to be downloaded first.</summary>
public sealed class DownloablePicView : Component
{
    const string kFolder = "Images";

    [Field] Image? socialThumbnail;
    [Field] Node? emptyState;
    [Field] Node? loadingView;
    [Field] Sprite? defaultSprite;
    string downloadKey = "";
    Action? onLoadFail;

    /// <summary>Shows the sprite or, if there is none, the image at the address.</summary>
    /// <param name="url">Web address or name of an icon.</param>
    /// <param name="fileName">Name under which a downloaded image is stored.</param>
    public void Init(string? url, string fileName, Sprite? sprite = null, Action? onLoadFail = null)
    {
        RemoveCallback();
        // Hashed, since the name is often an address, which may contain characters that file names can't.
        downloadKey = Util.SHA1Encode(fileName);
        this.onLoadFail = onLoadFail;
        ShowLoading(false);
        if (sprite != null) Show(sprite);
        else if (string.IsNullOrEmpty(url)) Fail(showEmptyState: true);
        else if (socialThumbnail != null) Load(url);
    }

    /// <summary>Shows the image at the address. Without an address it only resets the view.</summary>
    public void InitOrReset(string? url, Action? onLoadFail = null)
    {
        Reset();
        if (!string.IsNullOrEmpty(url)) Init(url, $"img_{url}", sprite: null, onLoadFail);
    }

    /// <summary>Downloads an image in advance. Only helps views for which the address also serves as the file name.</summary>
    public static void Prefetch(string url)
    {
        if (IconManager.IsOnTheWeb(url)) Download(Util.SHA1Encode(url), url, callback: null);
    }

    public void Reset()
    {
        RemoveCallback();
        onLoadFail = null;
        ShowEmptyState(true);
        ShowThumbnail(false);
        if (emptyState == null) ShowDefaultSprite();
    }

    bool IsEmptyStateShown => emptyState is { Active: true };

    public void SetThumbnail(Sprite? sprite)
    {
        if (socialThumbnail == null)
        {
            onLoadFail?.Invoke();
            return;
        }
        socialThumbnail.KeepAspect = true;
        socialThumbnail.Color = Color.White;
        ShowThumbnail(true);
        if (sprite != null) socialThumbnail.Sprite = sprite;
        else if (defaultSprite != null && !IsEmptyStateShown) socialThumbnail.Sprite = defaultSprite;
    }

    public void ShowThumbnail(bool show) => Show(socialThumbnail?.Node, show);
    public void ShowEmptyState(bool show) => Show(emptyState, show);
    public void ShowLoading(bool show) => Show(loadingView, show);

    void Load(string url)
    {
        ShowLoading(true);
        if (IconManager.IsOnTheWeb(url)) Download(downloadKey, url, OnDownloaded);
        else if (FindIcon(url) is { } icon) Show(icon);
        else Fail(showEmptyState: false);
    }

    static Sprite? FindIcon(string name) => IconManager.Instance.GetIconSprite(name) ?? IconManager.Instance.GetIconSprite(name.ToUpperInvariant());

    static void Download(string key, string url, FileDownloader.Listener? callback) =>
        FileDownloader.DownloadFile(key, url, FileType.Image, callback, fileRoot: Path.Combine(Files.Cache, kFolder));

    void OnDownloaded(bool success, string fileName, object? content)
    {
        if (!this.IsAlive() || fileName != downloadKey) return;
        if (success && content is Texture picture) Show(new Sprite(picture));
        else Fail(showEmptyState: false);
    }

    void Show(Sprite picture)
    {
        ShowLoading(false);
        ShowEmptyState(false);
        SetThumbnail(picture);
    }

    /// <summary>Called when there is no image to show. Shows the default sprite or the empty state, and notifies the owner of the view.</summary>
    void Fail(bool showEmptyState)
    {
        ShowLoading(false);
        ShowEmptyState(showEmptyState || defaultSprite == null);
        onLoadFail?.Invoke();
        // A view without an empty state always shows the default sprite, if it has one.
        if (!IsEmptyStateShown) ShowDefaultSprite();
    }

    void ShowDefaultSprite()
    {
        if (socialThumbnail != null && defaultSprite != null) SetThumbnail(defaultSprite);
    }

    void RemoveCallback() => FileDownloader.RemoveCallbackForKey(downloadKey, OnDownloaded);

    static void Show(Node? node, bool show)
    {
        if (node != null) node.Active = show;
    }
}
