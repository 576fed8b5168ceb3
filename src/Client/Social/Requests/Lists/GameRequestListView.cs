/*
 * Fetches the invitations, shows them below a header and keeps them current while the list is
 * enabled. Fetch first updates the requests in VLRequestManager, then GetPendingMatchRequests gets
 * the senders and stores them in mSenders. LoadData builds the rows by looking up the manager's
 * request for each sender, so it can also run again without a new fetch. New invitations,
 * responses and a timer trigger later updates, and OnResponse handles what the rows report.
 */
using Client;
using QZ_Utility;

namespace QZ.UI.Friends;

/// <summary>List of the invitations to matches that are still valid.</summary>
public sealed class GameRequestListView : SocialListView
{
    const float kCheckInterval = 5;

    [Template] string mRow = "GameTicketRow";
    [Field] float mRowHeight = 200;
    [Field] Node mEmpty = null!;

    /// <summary>Closes the panel that shows the list.</summary>
    Action? OnArrowBtnClickedAC;
    List<VLPlayerDescriptions> mSenders = [];

    protected override void OnEnabled()
    {
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        // An invitation expires with time, and no event for that is listened to here, so the rows
        // are checked every five seconds.
        Schedule(ReloadIfChanged, kCheckInterval, kCheckInterval);
        // Hidden until the result is known, so that the list isn't called empty while it is still
        // loading.
        mEmpty.Active = false;
        Fetch();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
        Unschedule(ReloadIfChanged);
    }

    /// <param name="onAccepted">Called when an invitation has been accepted, to close the panel that shows the list.</param>
    public void Init(Action? onAccepted) => OnArrowBtnClickedAC = onAccepted;

    protected override float GetRowHeight(Data row) => mRowHeight;

    protected override Cell? MakeRow(Data row)
    {
        if (row is not RequestRowData request) return null;
        var cell = Take<GameRequestCellView>(mRow, "Invites" + request.DisplayName);
        // The header comes before the first invitation.
        cell.SetData(request, OnResponse, isFirst: data.IndexOf(row) == 1);
        return cell;
    }

    void Fetch()
    {
        // Rows from an earlier fetch stay visible without a loading state.
        ShowState(isLoading: data.Count == 0);
        VLRequestManager.Instance.GetMatchRequests(VLSDKManager.PlayerId, VLConstants.ClientGameId, _ =>
        {
            // The response itself is ignored. Even after a failure, the next step goes on with the
            // requests that the manager already has.
            if (this.IsAlive()) GetPendingMatchRequests();
        });
    }

    void GetPendingMatchRequests() => VLRequestManager.Instance.FetchPendingRequestDetails(VLRequestType.MATCH, (isSuccess, senders) =>
    {
        if (!this.IsAlive()) return;
        mSenders = [.. senders.Values];
        ShowState(isLoading: false, hasFailed: !isSuccess);
        LoadData(shouldResetScrollPos: true);
        // After a failure, the message about it is shown instead.
        if (!isSuccess) mEmpty.Active = false;
    });

    protected override void LoadData(bool shouldResetScrollPos)
    {
        data = [];
        // A sender without a request in the manager gets no row, so requests removed since the
        // last fetch disappear here.
        foreach (var sender in mSenders)
            if (VLRequestManager.Instance.GetMatchRequestSentFrom(sender.Player.PlayerId) is { } request)
                data.Add(new RequestRowData(request, sender.Player, sender.DescriptionList, sender.Player.PlayerGame));
        mEmpty.Active = data.Count == 0;
        // Inserted last and only above actual rows: three invitations give four entries, and an
        // empty list stays empty.
        if (data.Count > 0) data.Insert(0, new HeaderData { Header = ScriptLocalization.Get("MATCH_REQUESTS") });
        Reload(shouldResetScrollPos);
    }

    void OnResponse(bool isPositive)
    {
        // Accepting leads into a room, so the panel closes. Otherwise the rows are built anew,
        // without the declined invitation if the manager has dropped it.
        if (isPositive) OnArrowBtnClicked();
        else GetPendingMatchRequests();
    }

    void OnArrowBtnClicked() => OnArrowBtnClickedAC?.Invoke();

    /// <summary>Reloads the list if an invitation is no longer open, or if its data has changed, for example to another mode.</summary>
    void ReloadIfChanged()
    {
        // The header is skipped, and an empty list counts as up to date. The scroll position is
        // kept, since the player may be reading the list.
        if (!data.OfType<RequestRowData>().All(IsUpToDate)) LoadData(shouldResetScrollPos: false);
    }

    static bool IsUpToDate(RequestRowData row)
    {
        VLRequest? request = VLRequestManager.Instance.GetRequest(VLRequestType.MATCH, row.RequestSignature);
        // A request that the manager no longer has is null and fails the pattern, so its row
        // counts as outdated as well.
        return request is { HasRespondedViaNotifications: false, IsExpired: false } && request.data.dataAsJson == row.DeeplinkJson;
    }

    void OnNewRequestRecieved(VLRequest request)
    {
        if (request.Type == VLRequestType.MATCH) GetPendingMatchRequests();
    }

    void OnRequestResponseReceived(VLRequest request, bool didAccept) => ReloadSoon();
}
