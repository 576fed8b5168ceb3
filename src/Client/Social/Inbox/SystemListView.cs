using Api;
using Client;
using Quorrels.UI;

namespace QZ.UI.Requests;

/// <summary>What the game itself has written to the player.</summary>
public sealed class SystemListView : SocialListView
{
    const float kRow = 196;

    [Template] string mRow = "InboxLetterRow";
    [Field] Node mEmpty = null!;
    [Field] Button mDeleteAll = null!;

    /// <summary>All that came, shown or not.</summary>
    List<PlayerMessage> mFetched = [];
    int mLoads;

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

    protected override float GetRowHeight(Data row) => kRow;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not SystemMessageData message) return null;
        var cell = Take<SystemMessageCellView>(mRow, "[Row] " + message.Data?.Title);
        cell.SetData(message, OnRowViewDetails, OnRowDelete, isFirst: data.Find(other => other is SystemMessageData { IsRead: false }) == row,
            lean: data.IndexOf(row) % 2 == 0);
        return cell;
    }

    void Init() => Fetch().Forget();

    /// <summary>Letters come and run out while he reads the others.</summary>
    void OnInboxRefreshed(IEnumerable<PlayerMessage>? messages)
    {
        mFetched = [.. messages ?? []];
        ReloadSoon();
    }

    async Task Fetch()
    {
        // The load that was asked for last decides what is shown.
        int load = ++mLoads;
        ShowState(isLoading: data.Count == 0);
        var response = await Inbox.FetchMessages().For(this);
        if (load != mLoads) return;
        mFetched = [.. response.Response ?? []];
        ShowState(isLoading: false, hasFailed: !response.IsSuccess && mFetched.Count == 0);
        LoadData(false);
        mEmpty.Active &= response.IsSuccess;
    }

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [.. mFetched.Select(message => new SystemMessageData { Data = message }).Where(IsOfUse)];
        mEmpty.Active = data.Count == 0;
        if (data.Count > 0) data.Insert(0, new HeaderData { Header = ScriptLocalization.Get("SYSTEM MESSAGE") });
        mDeleteAll.Node.Active = mFetched.Exists(message => message.Read);
        Reload(shouldResetScrollPos);
    }

    /// <summary>An offer counts only while the game sells what it names.</summary>
    static bool IsOfUse(SystemMessageData message)
    {
        if (message.Type != InboxMessageType.Offer) return true;
        if (message.deeplinkData?.Item is not { Length: > 0 } item) return false;
        GameManager game = GameManager.GetInstance();
        return game.CrateManager?.GetCrate(item) is { Id.Length: > 0 } || game.GameOfferManager?.GetOfferPack(item) is { Exists: true };
    }

    async Task OnRowViewDetails(SystemMessageData message)
    {
        if (message.Data is not { Read: false } unread) return;
        await (message.Type == InboxMessageType.Popup ? TakeGift(unread) : Inbox.PerformMessageAction(unread, MessageActionType.Read)).For(this);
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

    /// <summary>Also the last of them, if the player has left by then.</summary>
    static async Task Delete(List<PlayerMessage> letters)
    {
        foreach (PlayerMessage letter in letters) await Inbox.PerformMessageAction(letter, MessageActionType.Delete);
    }

    /// <summary>The purse tells what it was: also who has left by then hears of it, and who has lost only the answer.</summary>
    static async Task TakeGift(PlayerMessage gift)
    {
        var before = new WalletBefore();
        var answer = await Inbox.PerformMessageAction(gift, MessageActionType.Read);
        await VLSDKManager.Instance.SDK.Records.GetPlayerGame(VLSDKManager.PlayerId, VLConstants.ClientGameId);
        List<Reward> won = [.. before.GetGains().Where(reward => reward.IsCurrencyType())];
        if (won.Count > 0)
        {
            if (await SystemMessagePopup.PourOut(won)) return;
            QZ_MiniTasks.QZ_SoundManager.Instance.PlayAudioClip("reward_earned_clip");
            string all = string.Join("   ", won.Select(reward => $"+{reward.Quantity} {QZ_UtilityClass.GetRewardDescription(reward.ItemId, reward.Quantity)}"));
            QZPopUpManager.Instance?.ShowFadingPopup(all, 2);
        }
        else if (!answer.IsSuccess)
            QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }
}
