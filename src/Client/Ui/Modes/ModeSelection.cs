using Client;
using Protocol.Rooms;

namespace Quorrels.UI.Screens;

/// <summary>Shows the events as cards, each for a mode and a map, and reports the selected one to the screen that asked.</summary>
public sealed class ModeSelection : PopUp
{
    const float kPopFrom = 0.8f, kPopTime = 0.25f, kPopInterval = 0.04f;

    [Field] List<ModeIconDetails> m_modeIconList = [];
    [Field] Template modePrefab = null!;
    [Field] Node modeParent = null!;
    [Field] CustomButtonView m_closeBtn = null!;
    [Field] Node mNoEvents = null!;
    [Field] float m_animtionTime = 0.25f;

    readonly List<ModeButton> m_modeList = [];
    List<GameEventEntryDetail> eventEntryDetailList = [];
    Action<int, bool, GameMap, string>? m_callback;
    bool m_isPublic, mIsInLobby, mIsPicked;
    int currentIndex;
    string currentMode = "";

    /// <param name="onPicked">Receives the index of the card, whether the room is public, the map and the id of the event.</param>
    public static void Open(string? eventId, bool isPublic, bool isInLobby, Action<int, bool, GameMap, string> onPicked) =>
        UIManager.Instance.QueuePush(ScreenId.ModeSelectionScreen,
            new() { ["mode"] = eventId ?? "", ["type"] = isPublic, ["lobby"] = isInLobby, ["callback"] = onPicked });

    public override void OnPush(Data data)
    {
        data.TryGet("mode", out string? mode);
        currentMode = mode ?? "";
        data.TryGet("type", out m_isPublic);
        data.TryGet("lobby", out mIsInLobby);
        data.TryGet("callback", out m_callback);
        PushFinished();
    }

    public override void OnPop() => PopFinished();

    protected override void OnFirstFrame()
    {
        m_closeBtn.Init(text: "", Close);
        VelMora.TutorialManager.Instance?.OnFound("home.mode");
        CheckAndShowEventsBtn().Forget();
    }

    public void Close() => UIManager.Instance.CloseScreenById(id.name);

    /// <summary>Returns the index of the event's card. If the event has none, returns the number of cards, so that no card is highlighted.</summary>
    public int GetModeIndex(string id)
    {
        var index = eventEntryDetailList.FindIndex(detail => detail.eventEntry?.Id == id);
        return index < 0 ? eventEntryDetailList.Count : index;
    }

    /// <summary>Highlights the selected card, then calls back.</summary>
    public void SetButtonScale(int index, Action? callback)
    {
        for (var i = 0; i < m_modeList.Count; i++)
        {
            m_modeList[i].SetGlow(i == index);
            // The cards usually have their full size already. The animation then only delays the callback, so that the highlight is seen.
            var animation = m_modeList[i].Node.ScaleTo(1, 1, m_animtionTime);
            if (i == index && callback != null) animation.OnEnd(callback);
        }
    }

    public void OnModeSelection(int index, string eventId, int map)
    {
        if (mIsPicked) return;
        mIsPicked = true;
        GameMapDownloader.LoadMap((GameMap)map, isLoaded =>
        {
            // Without the map, the player can pick again.
            mIsPicked = isLoaded;
            if (isLoaded && this.IsAlive()) SetButtonScale(index, HandBack);
        });

        void HandBack()
        {
            m_callback?.Invoke(index, m_isPublic, (GameMap)map, eventId);
            Close();
        }
    }

    /// <summary>Loads the events and shows their cards.</summary>
    async Task CheckAndShowEventsBtn()
    {
        if (GameEventManager.GetInstance() is not { } manager) return;
        var events = await manager.FetchGameEventsAndDetails(fetchCached: true).For(this) ?? [];
        // Events that can be played come first.
        eventEntryDetailList = [.. events.Where(IsListed).OrderBy(entry => !entry.IsEventActive)];
        mNoEvents.Active = eventEntryDetailList.Count == 0;
        SetModeInfo();
        currentIndex = GetModeIndex(currentMode);
        for (var i = 0; i < m_modeList.Count; i++) m_modeList[i].SetGlow(i == currentIndex);
    }

    bool IsListed(GameEventEntryDetail entry)
    {
        if (entry is not { HasEventEnded: false, eventCustomData: not null }) return false;
        // In a lobby, running events for which the player must still sign up are left out.
        bool mustSignUp = entry is { IsEventActive: true, MustRegister: true };
        return !mIsInLobby || !mustSignUp;
    }

    void SetModeInfo()
    {
        for (var i = 0; i < eventEntryDetailList.Count; i++)
        {
            var detail = eventEntryDetailList[i];
            // IsListed leaves out events for which either of these is missing.
            var entry = detail.eventEntry!;
            var custom = detail.eventCustomData!;
            var node = modePrefab.Make(modeParent);
            node.Name = entry.Id;
            // Events that can't be played yet show no fee, trophies or time.
            node.Get<ModeStakes>()!.Show(detail.IsEventActive ? detail : null);
            // Default modes never get the cover that ModeButton.SetToReval puts over new modes.
            if (custom.DefaultMode) GameManager.SetModeUnlocked(entry.Id);
            var mode = (GameMode)custom.Mode;
            string? lockReason = MatchFamilies.Of(mode)?.LockReason(mode);
            var card = node.Get<ModeButton>()!;
            card.Init(
                index: i,
                eventId: entry.Id,
                map: custom.Map,
                modeName: ScriptLocalization.Get(entry.Title),
                modeInfo: lockReason ?? custom.ModeInfo,
                playerInfo: custom.PlayerInfo,
                mapName: custom.MapName,
                bgUrl: custom.smallTileBGImg,
                iconUrl: custom.iconUrl,
                callback: OnModeSelection,
                isAvailable: detail.IsEventActive);
            if (string.IsNullOrEmpty(custom.iconUrl)) card.UpdateIcon(m_modeIconList.Find(icon => icon.ModeKey == custom.iconKey)?.Icon);
            m_modeList.Add(card);
            node.Scale = new(kPopFrom);
            node.ScaleTo(1, 1, kPopTime).After(i * kPopInterval).With(Ease.OutBack);
        }
    }
}
