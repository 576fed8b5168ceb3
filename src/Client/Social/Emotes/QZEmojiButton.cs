/*
 * Shows one emote and turns pointer events into calls to the wheel that Show has stored. Entering
 * the button makes its emote the wheel's selection, and leaving it clears the selection. A press
 * passes no number, so what is sent is the selection made on entering.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A button for an emote on the wheel.</summary>
public sealed class QZEmojiButton : Component
{
    [Field] Panel BGImage = null!;
    [Field] Image PumbleImage = null!;
    [Field] Image PumbleEyesImage = null!;

    QZEmojiHandler? mWheel;
    int m_EmojiIdIndex = QZEmojiHandler.kNoEmoji;

    /// <summary>
    /// The wheel can close with the pointer still on the button, so the highlight is reset when the
    /// button appears again.
    /// </summary>
    protected override void OnEnabled() => BGImage.Style = "quiet";

    public void Show(QZEmojiHandler wheel, EmoteData emote, EmotePumbleType figure, Color color)
    {
        mWheel = wheel;
        // Rooms know an emote by this number, with which its id ends.
        m_EmojiIdIndex = emote.Sort;
        SetPumbleColor(color);
        // The sprite's name contains the enum value's name in lower case, so GHOST loads
        // "emote_ghost", and renaming a value changes the sprite looked for.
        Sprite? body = Content.Get<Sprite>("emote_" + figure.ToString().ToLowerInvariant());
        Sprite? face = Content.Get<Sprite>("emote_face_" + emote.AnimName);
        SetPumbleEmoteImage(body, face);
    }

    void SetPumbleColor(Color color) => PumbleImage.Color = color;

    void SetPumbleEmoteImage(Sprite? bodysprite, Sprite? facesprite)
    {
        PumbleImage.Sprite = bodysprite;
        PumbleEyesImage.Sprite = facesprite;
    }

    protected override void OnPointerEnter(Pointer p)
    {
        BGImage.Style = "primary";
        mWheel?.SetSelectedEmoji(m_EmojiIdIndex);
    }

    protected override void OnPointerExit(Pointer p)
    {
        BGImage.Style = "quiet";
        mWheel?.SetSelectedEmoji(QZEmojiHandler.kNoEmoji);
    }

    protected override void OnPointerDown(Pointer p) => mWheel?.SubmitEmote();
}
