namespace Client;

/// <summary>A picture that may have to be fetched first.</summary>
public sealed class DownloablePicView : Component
{
    const string kFolder = "Images";

    [Field] Image? socialThumbnail;
    [Field] Node? emptyState;
    [Field] Node? loadingView;
    [Field] Sprite? defaultSprite;
    string downloadKey = "";
    Action? onLoadFail;

    /// <summary>The file name may come from other players: it only serves to make a key.</summary>
    public void Init(string? url, string fileName, Sprite? sprite = null, Action? onLoadFail = null)
    {
        Forget();
        (downloadKey, this.onLoadFail) = (Util.SHA1Encode(fileName), onLoadFail);
        ShowLoading(false);
        if (sprite != null) Show(sprite);
        else if (string.IsNullOrEmpty(url)) Fail(showEmptyState: true);
        else if (socialThumbnail != null) Load(url);
    }

    /// <summary>Shows nothing where there is no address.</summary>
    public void InitOrReset(string? url, Action? onLoadFail = null)
    {
        Reset();
        if (!string.IsNullOrEmpty(url)) Init(url, $"img_{url}", null, onLoadFail);
    }

    /// <summary>Puts a picture on the disk for a view that will ask for it by its address.</summary>
    public static void Prefetch(string url)
    {
        if (IconManager.IsOnTheWeb(url)) Download(Util.SHA1Encode(url), url, null);
    }

    public void Reset()
    {
        Forget();
        onLoadFail = null;
        ShowEmptyState(true);
        ShowThumbnail(false);
        ApplyDefault();
    }

    public void SetThumbnail(Sprite? sprite)
    {
        if (socialThumbnail == null)
        {
            onLoadFail?.Invoke();
            return;
        }
        (socialThumbnail.KeepAspect, socialThumbnail.Color) = (true, Color.White);
        ShowThumbnail(true);
        if (sprite != null) socialThumbnail.Sprite = sprite;
        else ApplyDefault();
    }

    public void ShowThumbnail(bool show) => Show(socialThumbnail?.Node, show);
    public void ShowEmptyState(bool show) => Show(emptyState, show);
    public void ShowLoading(bool show) => Show(loadingView, show);

    void Load(string url)
    {
        ShowLoading(true);
        if (IconManager.IsOnTheWeb(url)) Download(downloadKey, url, OnDownloaded);
        else if ((IconManager.Instance.GetIconSprite(url) ?? IconManager.Instance.GetIconSprite(url.ToUpperInvariant())) is { } known) Show(known);
        else Fail(showEmptyState: false);
    }

    static void Download(string key, string url, FileDownloader.Listener? callback) =>
        FileDownloader.DownloadFile(key, url, FileType.Image, callback, 0, Path.Combine(Files.Cache, kFolder));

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

    /// <summary>Without a default picture the empty state is all that is left.</summary>
    void Fail(bool showEmptyState)
    {
        ShowLoading(false);
        ShowEmptyState(showEmptyState || defaultSprite == null);
        onLoadFail?.Invoke();
        ApplyDefault();
    }

    void ApplyDefault()
    {
        if (emptyState is not { Active: true } && defaultSprite != null && socialThumbnail != null) SetThumbnail(defaultSprite);
    }

    void Forget() => FileDownloader.RemoveCallbackForKey(downloadKey, OnDownloaded);

    static void Show(Node? node, bool show)
    {
        if (node != null) node.Active = show;
    }
}
