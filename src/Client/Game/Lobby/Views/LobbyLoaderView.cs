/*
 * Shows a message over the lobby, with or without an animation. Open queues the popup with its
 * values in a dictionary, and OnPush and OnRefresh both pass that dictionary to Init, so a first
 * showing and a refresh are drawn the same way.
 */
namespace Client;

/// <summary>Covers a lobby while the server looks for another room for its players.</summary>
public sealed class LobbyLoaderView : PopUp
{
    [Field] Label m_loadingTxt = null!;
    [Field] Image m_bg = null!;
    [Field] Node m_animatedLoader = null!;
    [Field] float defaultAlphaValue = 0.41f;

    /// <param name="spins">True to show the loading animation.</param>
    public static void Open(string text, bool spins) =>
        UIManager.Instance.QueuePush(ScreenId.LobbyLoaderPopupId, new() { ["Info"] = text, ["ShowLoading"] = spins });

    public override void OnPush(Data data)
    {
        PushFinished();
        Init(data);
    }

    public override void OnRefresh(Data data) => Init(data);

    public override void OnPop() => PopFinished();

    public void Init(Data data)
    {
        // Open passes no "alpha", so a popup that comes from there gets defaultAlphaValue, 0.41
        // unless the field is set otherwise.
        SetBGAlpha(data.TryGet("alpha", out float alpha) ? alpha : defaultAlphaValue);
        data.TryGet("Info", out string? info);
        ShowLoading(data.Get<bool>("ShowLoading"), info ?? "");
    }

    public void SetBGAlpha(float alpha) => m_bg.Alpha = alpha;
    public void SetText(string text) => m_loadingTxt.Text = text;

    public void ShowLoading(bool value, string text)
    {
        m_animatedLoader.Active = value;
        SetText(text);
    }
}
