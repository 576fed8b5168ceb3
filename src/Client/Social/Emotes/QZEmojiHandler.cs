using Protocol.Rooms;

namespace Client;

/// <summary>The wheel of the emotes that the player has with him; what he presses, everybody sees over his head.</summary>
public sealed class QZEmojiHandler : Component
{
    const float kGrow = 0.2f;

    /// <summary>Left open so long without a hand on its faces, it is in the way of the match.</summary>
    const float kForgotten = 5;

    [Field] Node m_emojiWheel = null!;
    [Field] Button mCloseBtn = null!;
    [Field] List<QZEmojiButton> m_emojiButtons = [];

    /// <summary>Where the mouse lay when the wheel opened: the face that came up there nobody has chosen.</summary>
    Vector2 mRestedAt;
    Vector2 mOwnPlace;
    int selectedEmojiIndex = -1;
    bool canInteract = true;

    public static QZEmojiHandler? instance { get; private set; }

    /// <summary>Whether a button that opens the wheel may be used again. Buttons listen before there is a wheel.</summary>
    public static event Action<bool>? OnEmoteViewEnabled;

    public bool isEmoteWheelOpen { get; private set; }

    static GameManager Game => GameManager.GetInstance();

    protected override void OnCreated()
    {
        instance ??= this;
        mOwnPlace = Rect.Position;
        mCloseBtn.Tapped += OnButtonReleased;
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    protected override void OnEnabled()
    {
        (m_emojiWheel.Active, isEmoteWheelOpen, selectedEmojiIndex, canInteract) = (false, false, -1, true);
        (Rect.Position, Node.Scale) = (mOwnPlace, Vector2.One);
        Scenes.Loaded += OnSceneLoaded;
    }

    protected override void OnDisabled()
    {
        OnButtonReleased();
        Scenes.Loaded -= OnSceneLoaded;
    }

    public void OnButtonTapped()
    {
        if (isEmoteWheelOpen) OnButtonReleased();
        else OnButtonDownHold();
    }

    public void OnButtonDownHold()
    {
        if (!canInteract) return;
        (isEmoteWheelOpen, mRestedAt) = (true, Pointer.Main.Position);
        SetEmojiButtonInfo();
        m_emojiWheel.Active = true;
        m_emojiWheel.Scale = new(0.6f);
        m_emojiWheel.ScaleTo(1, 1, kGrow).With(Ease.OutBack);
        CloseWhenForgotten();
    }

    void CloseWhenForgotten()
    {
        Unschedule(OnButtonReleased);
        bool isChoosing = selectedEmojiIndex >= 0 && Pointer.Main.Position != mRestedAt;
        if (isEmoteWheelOpen && !isChoosing) Schedule(OnButtonReleased, kForgotten);
    }

    public void OnButtonReleased()
    {
        Unschedule(OnButtonReleased);
        isEmoteWheelOpen = false;
        m_emojiWheel.Active = false;
    }

    /// <summary>For this opening it lies on another place, and is as wide as that.</summary>
    public void LieOn(Rect place)
    {
        var box = place.Box;
        (Node.WorldPosition, Node.Scale) = (new Vector2(box.X, box.Y) + new Vector2(box.Width, box.Height) * Rect.Pivot, new(box.Width / Rect.Size.X));
    }

    public void SetSelectedEmoji(int emojiIndex)
    {
        if (!canInteract) return;
        selectedEmojiIndex = emojiIndex;
        CloseWhenForgotten();
    }

    public EmotePumbleType myPumbleType() => Game.GameData.Game?.FindPlayer(Game.GameData.GetMyPlayer()?.Id ?? "") switch
    {
        null => EmotePumbleType.PUMBLE,
        { IsAlive: false } => EmotePumbleType.GHOST,
        { IsDevil: true } when MatchTraits.Current.Hunters == HunterKind.Seekers => EmotePumbleType.DEVIL,
        _ => EmotePumbleType.PUMBLE,
    };

    /// <summary>The player's own emotes, drawn as what he is now.</summary>
    public void SetEmojiButtonInfo()
    {
        var color = MatchFamilies.Current?.EmoteColor ?? Game.GetInGameAvatarColor()?.Color ?? Color.White;
        var emotes = Game.PlayerEmoteManager;
        var worn = emotes?.GetEquippedEmotes().Values.Select(id => emotes.GetEmoteStoreDetail(id)?.Data).OfType<EmoteData>().ToList() ?? [];
        for (var i = 0; i < m_emojiButtons.Count; i++)
        {
            m_emojiButtons[i].Node.Active = i < worn.Count;
            if (i < worn.Count) m_emojiButtons[i].Show(this, worn[i], myPumbleType(), color);
        }
    }

    public void SubmitEmote()
    {
        if (selectedEmojiIndex < 0) return;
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

    /// <summary>Somebody's emote is over: mine may be the next.</summary>
    public void BubbleHidden()
    {
        OnEmoteViewEnabled?.Invoke(MatchFamilies.Current?.MayEmote ?? true);
    }

    void OnSceneLoaded(string scene) => Node.Active = false;
}
