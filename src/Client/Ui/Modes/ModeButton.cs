using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The card of an event, with its mode and map.</summary>
public sealed class ModeButton : Component
{
    const float kDarkenTime = 0.25f, kBrightenTime = 1;

    static readonly Color sSelectedInfoColor = Color.Parse("#5A2B10")!.Value, sInfoColor = Color.Parse("#D9CEFF")!.Value;

    [Field] Image Bg = null!;
    [Field] Image Icon = null!;
    [Field] Label Mode = null!;
    [Field] Label ModeInfo = null!;
    [Field] Label PlayerCount = null!;
    [Field] Label Map = null!;
    [Field] CustomButtonView button = null!;
    [Field] Button mFace = null!;
    [Field] Node comingSoon = null!;
    [Field] Node Glow = null!;
    [Field] Node? mCheck;

    /// <summary>Cover over a new mode, which the player removes with a tap.</summary>
    [Field] Node tapToReveal = null!;
    [Field] Graphic tapToRevealBG = null!;
    [Field] Color tapToRevealColor;
    [Field] CustomButtonView tapToRevealBtn = null!;

    public void Init(int index, string eventId, int map, string modeName, string? modeInfo, string? playerInfo, string? mapName,
        string? bgUrl, string? iconUrl, Action<int, string, int> callback, bool isAvailable)
    {
        button.Init(text: "", () => OnTapped(index, eventId, map, callback));
        UpdateImage(bgUrl, Bg);
        UpdateImage(iconUrl, Icon);
        SetUnlessEmpty(Mode, modeName.ToUpperInvariant());
        SetUnlessEmpty(Map, mapName);
        // The name of the map is hidden if the mode has the same name.
        Map.Node.Parent!.Active = !string.Equals(mapName, modeName, StringComparison.OrdinalIgnoreCase);
        SetUnlessEmpty(ModeInfo, modeInfo);
        SetUnlessEmpty(PlayerCount, playerInfo?.ToUpperInvariant());
        mFace.Interactable = isAvailable;
        SetAvailability(show: !isAvailable);
        PlayerCount.Node.Parent!.Active = isAvailable;
    }

    public void UpdateImage(string? url, Image image) => IconManager.Instance.DownloadAndSetIconSprite(url, image);

    public void UpdateIcon(Sprite? sprite)
    {
        if (sprite != null) Icon.Sprite = sprite;
    }

    /// <summary>Shows or hides the sign that the mode is coming soon.</summary>
    public void SetAvailability(bool show) => comingSoon.Active = show;

    public void SetGlow(bool value)
    {
        Glow.Active = value;
        if (mCheck != null) mCheck.Active = value;
        ModeInfo.Color = value ? sSelectedInfoColor : sInfoColor;
    }

    /// <summary>
    /// Puts a shimmering cover over the mode if it is available and new to the player. A tap removes the cover for good. Only the sample scene of the widgets
    /// uses this.
    /// </summary>
    public void SetToReval(string eventId, bool isAvailable)
    {
        tapToReveal.Active = eventId.Length > 0 && isAvailable && !GameManager.IsModeUnlocked(eventId);
        if (!tapToReveal.Active) return;
        tapToRevealBtn.Init(text: "", () => OnTapToReval(eventId));
        Run(Shimmer());
    }

    void OnTapToReval(string eventId)
    {
        GameManager.SetModeUnlocked(eventId);
        StopRoutines();
        tapToReveal.Active = false;
    }

    IEnumerator Shimmer()
    {
        while (true)
        {
            yield return tapToRevealBG.TintTo(new(0, 0, 0), kDarkenTime);
            yield return tapToRevealBG.TintTo(tapToRevealColor, kBrightenTime);
        }
    }

    void OnTapped(int index, string eventId, int map, Action<int, string, int> callback)
    {
        if (IsSinglePlayer(eventId) && QZ_UtilityClass.IsLobbyScene(Scenes.Active))
        {
            QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickNegative);
            ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Get("Cannot select this mode in Lobby"));
            return;
        }
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickPositive);
        callback(index, eventId, map);
    }

    static bool IsSinglePlayer(string eventId) =>
        GameEventManager.GetInstance()?.GetEventDetails(eventId)?.eventCustomData is { } custom && MatchTraits.Of((GameMode)custom.Mode).IsSinglePlayer;

    static void SetUnlessEmpty(Label label, string? text)
    {
        if (!string.IsNullOrEmpty(text)) label.Text = text;
    }
}
