using System.Collections;
using Protocol.Rooms;
using Protocol.Rooms.Classic;

namespace Client;

/// <summary>Lets the player send ready-made messages to their own side, and shows the messages of that side for a moment.</summary>
public sealed class InGameChatManagerScript : Component
{
    const string kKey = "Enter";
    const float kSlideTime = 0.3f, kFoldedScale = 0.01f, kFadeDelay = 2, kFadeTime = 0.4f, kFadedAlpha = 0.1f, kMessageTime = 2.6f;
    const int kMaxMessages = 3;

    /// <summary>Templates for a phrase that the player can send (ChatBubble), and for a message that was sent (ChatShow).</summary>
    [Field] Template pfb_ChatBubble = null!, pfb_ChatShow = null!;

    /// <summary>The list of phrases (m_Content and mChatContainer are the same node), and the list of messages that were sent (m_ContentShow).</summary>
    [Field] Node m_Content = null!, m_ContentShow = null!, mChatContainer = null!;

    /// <summary>Positions of the open (Show) and the folded (Hide) list of phrases, while the minimap is unfolded (_a) and folded (_d).</summary>
    [Field] Node v2RectChatShow_a = null!, v2RectChatHide_a = null!, v2RectChatShow_d = null!, v2RectChatHide_d = null!;
    [Field] Button chatBtn = null!;

    readonly List<Node> listGameObjectMsg = [];

    public static InGameChatManagerScript? Instance { get; private set; }
    public bool isOpen { get; private set; }

    /// <summary>True while the minimap is unfolded.</summary>
    public bool isMiniMapActive { get; private set; } = true;

    static GameManager Game => GameManager.GetInstance();
    static Actor? Me => Game.GameData.State.MyPlayer();
    Node FoldedPlace => isMiniMapActive ? v2RectChatHide_a : v2RectChatHide_d;
    Node UnfoldedPlace => isMiniMapActive ? v2RectChatShow_a : v2RectChatShow_d;

    protected override void OnCreated()
    {
        Instance = this;
        chatBtn.Tapped += ChatButtonOnTap;
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void OnFirstFrame()
    {
        bool isPlaying = Me is { } me && !me.IsSpectator();
        chatBtn.Node.Active = isPlaying && !Game.IsPWTutorial && !Game.IsBRGameMode();
        InitChatList();
        mChatContainer.Active = false;
    }

    protected override void OnEnabled() => Game.RaiseEvent += OnGameEvent;

    protected override void OnDisabled() => Game.RaiseEvent -= OnGameEvent;

    protected override void OnFrame()
    {
        if (chatBtn.Node.Active && GameKeys.WentDown(kKey)) chatBtn.Tap();
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is NewChatEvent { PlayerChat: { } chat }) AddChatMsgFromACS(chat);
    }

    void InitChatList()
    {
        foreach (var phrase in QuickChatInGameManager.GetInstance().Items())
        {
            var row = pfb_ChatBubble.Make(m_Content);
            row.Name = phrase.Id;
            row.Get<InGameChatScript>()!.SetChat(phrase, SelectChat);
        }
    }

    public void MiniMapActive(bool miniMapActive) => isMiniMapActive = miniMapActive;

    public void ChatButtonOnTap() => Show();

    /// <summary>Opens the list of phrases, or folds it if it is open.</summary>
    public void Show()
    {
        if (isOpen) Fold();
        else Unfold();
    }

    public void Hide()
    {
        if (isOpen) Fold();
    }

    void Unfold()
    {
        isOpen = true;
        mChatContainer.Active = true;
        mChatContainer.Rect!.Position = FoldedPlace.Rect!.Position;
        mChatContainer.Scale = new(kFoldedScale);
        MoveList(UnfoldedPlace, scale: 1);
    }

    void Fold()
    {
        isOpen = false;
        MoveList(FoldedPlace, kFoldedScale);
    }

    void MoveList(Node place, float scale)
    {
        var position = place.Rect!.Position;
        Tween.StopAll(mChatContainer);
        mChatContainer.Rect!.SlideTo(position.X, position.Y, kSlideTime);
        mChatContainer.ScaleTo(scale, scale, kSlideTime).OnEnd(() => mChatContainer.Active = isOpen);
    }

    void SelectChat(InGameChatScript row)
    {
        Game.SFS.SendChat(row.quickChatItem.Description);
        row.SetColorOfBG();
        Hide();
    }

    /// <summary>Shows a message if it comes from the player's own side.</summary>
    void AddChatMsgFromACS(PlayerChat chat)
    {
        if (Me is not { } me || me.IsSpectator()) return;
        if (Game.GameData.State.GetActorPlayer(chat.PlayerId) is not { } sender || !sender.IsOnMySide()) return;
        // The chat of a match has no channel.
        if (sender.IsMe()) GameActionManager.ChatActions.OnInGameChatMessageSent?.Invoke(null);
        if (listGameObjectMsg.Count >= kMaxMessages) Remove(listGameObjectMsg[0]);
        var entry = pfb_ChatShow.Make(m_ContentShow);
        entry.Get<InGameChatShowScript>()!.SetChatShow(sender, chat.Message);
        entry.Get<FadeGroup>()!.FadeTo(kFadedAlpha, kFadeTime).After(kFadeDelay);
        listGameObjectMsg.Add(entry);
        Run(DestroyMsg(entry, kMessageTime));
    }

    IEnumerator DestroyMsg(Node go, float delay)
    {
        yield return Wait.Seconds(delay);
        Remove(go);
    }

    void Remove(Node entry)
    {
        if (listGameObjectMsg.Remove(entry)) entry.Destroy();
    }
}
