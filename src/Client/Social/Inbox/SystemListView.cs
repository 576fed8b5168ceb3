using Api;
using Client;
using Quorrels.UI;

namespace QZ.UI.Requests;

/// <summary>List of the messages in the inbox.</summary>
public sealed class SystemListView : SocialListView
{
    const float kRowHeight = 196;

    [Template] string mRow = "InboxLetterRow";
    [Field] Node mEmpty = null!;
    [Field] Button mDeleteAll = null!;

    /// <summary>All messages from the server, including those that aren't shown.</summary>
    List<PlayerMessage> mFetched = [];
    int mFetchCount;

    static IPlayerInboxService Inbox => VLSDKManager.Instance.PlayerInboxManager;

    protected override void OnCreated()
    {
        base.OnCreated();
        mDeleteAll.Tapped += () => DeleteReadMsg().Forget();
    }

    protected override void OnEnabled()
    {
        GameActionManager.UIActions.RefreshInboxMsg += Init;
        InboxEvents.OnInboxRefreshed += OnInboxRefreshed;
        mEmpty.Active = mDeleteAll.Node.Active = false;
        Init();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        mDeleteAll.Node.Active = false;
        GameActionManager.UIActions.RefreshInboxMsg -= Init;
        InboxEvents.OnInboxRefreshed -= OnInboxRefreshed;
    }

    protected override float GetRowHeight(Data row) => kRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not SystemMessageData message) return null;
        var cell = Take<SystemMessageCellView>(mRow, "[Row] " + message.Data?.Title);
        bool isFirstUnread = data.Find(other => other is SystemMessageData { IsRead: false }) == row;
        bool isEven = data.IndexOf(row) % 2 == 0;
        cell.SetData(message, OnRowViewDetails, OnRowDelete, isFirstUnread, isEven);
        return cell;
    }

    void Init() => Fetch().Forget();

    /// <summary>Called when the inbox has been fetched, here or elsewhere. Messages may have arrived or expired while the player reads others.</summary>
    void OnInboxRefreshed(IEnumerable<PlayerMessage>? messages)
    {
        mFetched = [.. messages ?? []];
        ReloadSoon();
    }

    async Task Fetch()
    {
        int fetch = ++mFetchCount;
        ShowState(isLoading: data.Count == 0);
        var response = await Inbox.FetchMessages().For(this);
        // Another fetch has begun since.
        if (fetch != mFetchCount) return;
        mFetched = [.. response.Response ?? []];
        ShowState(isLoading: false, hasFailed: !response.IsSuccess && mFetched.Count == 0);
        LoadData(shouldResetScrollPos: false);
        // After a failure, it isn't known whether the inbox is empty.
        if (!response.IsSuccess) mEmpty.Active = false;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [.. mFetched.Select(message => new SystemMessageData { Data = message }).Where(IsAvailable)];
        mEmpty.Active = data.Count == 0;
        if (data.Count > 0) data.Insert(0, new HeaderData { Header = ScriptLocalization.Get("SYSTEM MESSAGE") });
        mDeleteAll.Node.Active = mFetched.Exists(message => message.Read);
        Reload(shouldResetScrollPos);
    }

    /// <summary>Whether the message is shown. An offer is hidden unless the crate or offer pack in it exists.</summary>
    static bool IsAvailable(SystemMessageData message)
    {
        if (message.Type != InboxMessageType.Offer) return true;
        if (message.deeplinkData?.Item is not { Length: > 0 } item) return false;
        GameManager game = GameManager.GetInstance();
        return game.CrateManager?.GetCrate(item) is { Id.Length: > 0 } || game.GameOfferManager?.GetOfferPack(item) is { Exists: true };
    }

    async Task OnRowViewDetails(SystemMessageData message)
    {
        if (message.Data is not { } opened || opened.Read) return;
        bool hasReward = message.Type == InboxMessageType.Popup;
        if (hasReward) await TakeReward(opened).For(this);
        else await Inbox.PerformMessageAction(opened, MessageActionType.Read).For(this);
        await Fetch();
    }

    async Task OnRowDelete(SystemMessageData message)
    {
        if (message.Data is not { } read) return;
        await Inbox.PerformMessageAction(read, MessageActionType.Delete).For(this);
        await Fetch();
    }

    async Task DeleteReadMsg()
    {
        mDeleteAll.Node.Active = false;
        QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("Card_Stack");
        await Delete(mFetched.FindAll(message => message.Read)).For(this);
        await Fetch();
    }

    /// <summary>Deletes the given messages, even if the player leaves the screen before the end.</summary>
    static async Task Delete(List<PlayerMessage> messages)
    {
        foreach (PlayerMessage message in messages) await Inbox.PerformMessageAction(message, MessageActionType.Delete);
    }

    /// <summary>
    /// Claims a message's reward and shows it, even if the player has left the list. The reward is read from the change of the wallet, since the
    /// response may get lost.
    /// </summary>
    static async Task TakeReward(PlayerMessage message)
    {
        var before = new WalletBefore();
        var answer = await Inbox.PerformMessageAction(message, MessageActionType.Read);
        // Fetching the player's record also updates the wallet, in which the gains are found.
        await VLSDKManager.Instance.SDK.Records.GetPlayerGame(VLSDKManager.PlayerId, VLConstants.ClientGameId);
        List<Reward> won = [.. before.GetGains().Where(reward => reward.IsCurrencyType())];
        if (won.Count > 0)
        {
            bool isMessageOpen = await SystemMessagePopup.AnimateReward(won);
            if (isMessageOpen) return;
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("reward_earned_clip");
            string all = string.Join("   ", won.Select(reward => $"+{reward.Quantity} {QZ_UtilityClass.GetRewardDescription(reward.ItemId, reward.Quantity)}"));
            QZPopUpManager.Instance?.ShowFadingPopup(all, duration: 2);
        }
        else if (!answer.IsSuccess)
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }
}
