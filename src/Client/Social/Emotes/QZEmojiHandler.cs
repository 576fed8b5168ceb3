using Protocol.Rooms;

namespace Client;

/// <summary>The wheel with the player's equipped emotes. A press on an emote shows it to everybody in the room.</summary>
public sealed class QZEmojiHandler : Component
{
    /// <summary>Emote number that means "no emote".</summary>
    public const int kNoEmoji = -1;

    const float kOpenTime = 0.2f;

    /// <summary>Seconds after which the wheel closes if the player isn't choosing an emote, so that it doesn't hide the match.</summary>
    const float kIdleTime = 5;

    [Field] Node m_emojiWheel = null!;
    [Field] Button mCloseBtn = null!;
    [Field] List<QZEmojiButton> m_emojiButtons = [];

    /// <summary>Position of the pointer when the wheel opened. As long as the pointer stays there, the player isn't choosing an emote.</summary>
    Vector2 mPointerAtOpening;
    Vector2 mDefaultPosition;

    /// <summary>Number of the emote under the pointer, or <see cref="kNoEmoji"/>.</summary>
    int selectedEmojiIndex = kNoEmoji;

    /// <summary>Always true: nothing blocks the wheel itself, only the button that opens it.</summary>
    readonly bool canInteract = true;

    public static QZEmojiHandler? instance { get; private set; }

    /// <summary>
    /// Called when the player has sent an emote, and when the emote of any player has ended. The value says whether the player may send an emote now.
    /// The event is static, since buttons subscribe to it before there is a wheel.
    /// </summary>
    public static event Action<bool>? OnEmoteViewEnabled;

    public bool isEmoteWheelOpen { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        instance ??= this;
        mDefaultPosition = Rect.Position;
        mCloseBtn.Tapped += OnButtonReleased;
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    protected override void OnEnabled()
    {
        m_emojiWheel.Active = false;
        isEmoteWheelOpen = false;
        selectedEmojiIndex = kNoEmoji;
        Node.Scale = Vector2.One;
        Rect.Position = mDefaultPosition;
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDisabled()
    {
        OnButtonReleased();
        Scenes.Loaded -= OnSceneLoaded;
    }

    /// <summary>Opens the wheel, or closes it if it is open.</summary>
    public void OnButtonTapped()
    {
        if (isEmoteWheelOpen) OnButtonReleased();
        else OnButtonDownHold();
    }

    /// <summary>Opens the wheel.</summary>
    public void OnButtonDownHold()
    {
        if (!canInteract) return;
        isEmoteWheelOpen = true;
        mPointerAtOpening = Pointer.Main.Position;
        SetEmojiButtonInfo();
        m_emojiWheel.Active = true;
        m_emojiWheel.Scale = new(0.6f);
        m_emojiWheel.ScaleTo(1, 1, kOpenTime).With(Ease.OutBack);
        CloseWhenIdle();
    }

    void CloseWhenIdle()
    {
        Unschedule(OnButtonReleased);
        bool isChoosing = selectedEmojiIndex != kNoEmoji && Pointer.Main.Position != mPointerAtOpening;
        if (isEmoteWheelOpen && !isChoosing) Schedule(OnButtonReleased, kIdleTime);
    }

    /// <summary>Closes the wheel.</summary>
    public void OnButtonReleased()
    {
        Unschedule(OnButtonReleased);
        isEmoteWheelOpen = false;
        m_emojiWheel.Active = false;
    }

    /// <summary>Moves the wheel to an area and scales it to the area's width, until the wheel is enabled again.</summary>
    public void FitInto(Rect place)
    {
        var box = place.Box;
        Node.WorldPosition = new Vector2(box.X, box.Y) + new Vector2(box.Width, box.Height) * Rect.Pivot;
        Node.Scale = new(box.Width / Rect.Size.X);
    }

    public void SetSelectedEmoji(int emojiIndex)
    {
        if (!canInteract) return;
        selectedEmojiIndex = emojiIndex;
        CloseWhenIdle();
    }

    /// <summary>The figure on the player's emotes. Devils are shown as devils only in hide and seek. In other modes, that could reveal a secret role.</summary>
    public EmotePumbleType myPumbleType()
    {
        return Game.GameData.GetMyPlayer() switch
        {
            null => EmotePumbleType.PUMBLE, // in actor-component rooms
            { IsAlive: false } => EmotePumbleType.GHOST,
            { IsDevil: true } when MatchTraits.Current.Hunters == HunterKind.Seekers => EmotePumbleType.DEVIL,
            _ => EmotePumbleType.PUMBLE,
        };
    }

    /// <summary>Shows the player's equipped emotes on the buttons, in the player's colour and current shape.</summary>
    public void SetEmojiButtonInfo()
    {
        var color = MatchFamilies.Current?.EmoteColor ?? Game.GetInGameAvatarColor()?.Color ?? Color.White;
        var emotes = Game.PlayerEmoteManager;
        var equipped = emotes?.GetEquippedEmotes().Values.Select(id => emotes.GetEmoteStoreDetail(id)?.Data).OfType<EmoteData>().ToList() ?? [];
        for (var i = 0; i < m_emojiButtons.Count; i++)
        {
            m_emojiButtons[i].Node.Active = i < equipped.Count;
            if (i < equipped.Count) m_emojiButtons[i].Show(this, equipped[i], myPumbleType(), color);
        }
    }

    public void SubmitEmote()
    {
        if (selectedEmojiIndex == kNoEmoji) return;
        Game.SFS.RelayAnimation(new AnimationData
        {
            Type = AnimationType.EMOTE,
            ReactionEmojiId = selectedEmojiIndex,
            PumbleType = myPumbleType(),
            PlayerId = Game.GameData.MyId ?? new(""),
        });
        OnEmoteViewEnabled?.Invoke(false);
        OnButtonReleased();
    }

    /// <summary>Called when the emote of any player has ended. Allows the next one, unless the mode forbids it.</summary>
    public void BubbleHidden()
    {
        OnEmoteViewEnabled?.Invoke(MatchFamilies.Current?.MayEmote ?? true);
    }

    void OnSceneLoaded(string scene) => Node.Active = false;
}
