using Protocol.Rooms;

namespace Client;

/// <summary>One emote on the wheel.</summary>
public sealed class QZEmojiButton : Component
{
    [Field] Panel BGImage = null!;
    [Field] Image PumbleImage = null!;
    [Field] Image PumbleEyesImage = null!;

    QZEmojiHandler? mWheel;
    int m_EmojiIdIndex = -1;

    protected override void OnEnabled() => BGImage.Style = "quiet";

    public void Show(QZEmojiHandler wheel, EmoteData emote, EmotePumbleType figure, Color color)
    {
        (mWheel, m_EmojiIdIndex) = (wheel, emote.Sort);
        string body = figure.ToString().ToLowerInvariant();
        PumbleImage.Sprite = Content.Get<Sprite>("emote_" + body);
        PumbleImage.Color = color;
        PumbleEyesImage.Sprite = Content.Get<Sprite>("emote_face_" + emote.AnimName);
    }

    protected override void OnPointerEnter(Pointer p)
    {
        BGImage.Style = "primary";
        mWheel?.SetSelectedEmoji(m_EmojiIdIndex);
    }

    protected override void OnPointerExit(Pointer p)
    {
        BGImage.Style = "quiet";
        mWheel?.SetSelectedEmoji(-1);
    }

    protected override void OnPointerDown(Pointer p) => mWheel?.SubmitEmote();
}
