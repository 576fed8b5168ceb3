/*
 * Shows the player's region on a button that opens and closes a list of regions. Enabling the
 * component copies the regions from the settings and starts a ping in the background; opening the
 * list pings again. Rows exist only while the list is open, and a finished ping relabels and
 * reorders them in place. Choosing another region changes it in QZRegionServerManager, may switch
 * the server, and then closes the list.
 */
using QZ_MiniTasks;
using Tarsel.Analytics;

namespace Client;

/// <summary>Shows the server region of the player, and opens a list of all regions, sorted by ping.</summary>
public sealed class QZ_ServerSelectionUI : Component
{
    const float kRefreshDelay = 0.1f;

    [Field] Node mDropDown = null!;
    [Field] ToggleGroup mToggleGroup = null!;
    [Field] Template mServerListItemPrefab = null!;
    [Field] Node mListHolder = null!;
    [Field] Label mSelectedGameRegionLabel = null!;
    [Field] Button mGameRegionBtn = null!;
    [Field] Button mCloseBtn = null!;
    [Field] Node mBlurBg = null!;

    readonly List<QZ_ServerListItem> serverListItems = [];
    readonly GameRegionConfigComparer gameRegionConfigComparer = new();
    List<GameRegionConfig> mAvaiableServers = [];
    CancellationTokenSource? cancellationTokenSource;

    static QZRegionServerManager Regions => QZRegionServerManager.Instance!;

    /// <summary>Id of the player's region.</summary>
    static int GameRegionCountryId => Regions.CurrentGameRegionId;

    protected override void OnEnabled()
    {
        mGameRegionBtn.Tapped += OnGameRegionBtnClicked;
        mCloseBtn.Tapped += CloseUI;
        Texts.Changed += OnLocalize;
        // A copy of its own, so sorting doesn't touch the settings. Without regions the list is
        // empty.
        mAvaiableServers = [.. GameSettingsManager.ConfigDetails.GameRegions ?? []];
        CloseUI();
        OnLocalize();
        StartPing();
    }

    protected override void OnDisabled()
    {
        // Without these removals, enabling the component again would subscribe twice, and one tap
        // would open the list and close it again.
        mGameRegionBtn.Tapped -= OnGameRegionBtnClicked;
        mCloseBtn.Tapped -= CloseUI;
        Texts.Changed -= OnLocalize;
        StopPing();
    }

    public void OnLocalize() => mSelectedGameRegionLabel.Text = Regions.CurrentGameRegionConfigDetails is { } region ? GetGameRegionName(region) : "";

    public static string GetGameRegionName(GameRegionConfig region) => $"{ScriptLocalization.Get(region.DisplayName)} ({region.DisplayNameAbbr})";

    public void StartPing()
    {
        // Cancels the previous refresh, so that an older one doesn't update the list as well.
        StopPing();
        cancellationTokenSource = new CancellationTokenSource();
        RefreshPing(cancellationTokenSource.Token).Forget();
    }

    public void StopPing()
    {
        cancellationTokenSource?.Cancel();
        cancellationTokenSource?.Dispose();
        cancellationTokenSource = null;
    }

    public void RefreshServerList()
    {
        SortServers();
        for (var i = 0; i < mAvaiableServers.Count; i++)
        {
            var region = mAvaiableServers[i];
            // While the list is closed there are no rows, so only the sorting has an effect.
            if (serverListItems.Find(row => row.GetToggleId() == region.Id) is not { } row) continue;
            // Moves the existing row to its sorted place, which keeps its toggle state.
            row.Node.Index = i;
            row.UpdateLabel(LabelOf(region));
        }
    }

    public void OnGameRegionBtnClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(mGameRegionBtn.Node, AudioClipHandler.ClickDefault, () =>
    {
        if (mDropDown.Active)
        {
            CloseUI();
            return;
        }
        // The rows appear at once with the pings known so far; RefreshPing updates them when the
        // new ones have arrived.
        StartPing();
        FillDropDownElements();
    });

    /// <summary>
    /// Adds rows without removing old ones, so the list must be closed before this is called.
    /// </summary>
    public void FillDropDownElements()
    {
        SortServers();
        mDropDown.Active = true;
        mBlurBg.Active = true;
        foreach (var region in mAvaiableServers)
        {
            var row = mServerListItemPrefab.Make(mListHolder).Get<QZ_ServerListItem>()!;
            row.Node.Name = region.DisplayNameAbbr;
            row.InitializedToggle(LabelOf(region), mToggleGroup, region.Id == GameRegionCountryId, OnGameRegionSelected, region.Id);
            serverListItems.Add(row);
        }
    }

    public void OnGameRegionSelected(bool isSelected, int serverId)
    {
        // A row being switched off needs no action, and neither does the region already in use.
        if (!isSelected || serverId == GameRegionCountryId) return;
        if (QZ_UtilityClass.CheckForInternetOrShowAlert()) ChangeRegion(serverId).Forget();
        else ResetServerSelection();
    }

    /// <summary>
    /// Puts the mark back on the current region after a choice that couldn't be carried out. It
    /// doesn't notify, so OnGameRegionSelected isn't triggered again.
    /// </summary>
    public void ResetServerSelection() => serverListItems.ForEach(row => row.SelectToggleWithoutNotify(row.GetToggleId() == GameRegionCountryId));

    public void CloseUI()
    {
        mDropDown.Active = false;
        mBlurBg.Active = false;
        foreach (var row in serverListItems) row.Node.Destroy();
        serverListItems.Clear();
    }

    /// <summary>
    /// The token isn't passed to the ping itself: a stopped refresh still waits for the
    /// measurement, but then leaves the list alone. Without a network, the labels stay as they are.
    /// </summary>
    async Task RefreshPing(CancellationToken stop)
    {
        if (Device.Network == Network.None) return;
        await Regions.PingAvailableRegions();
        // This also ends the refresh if StopPing was called in the meantime.
        await Clock.Delay(kRefreshDelay, stop);
        RefreshServerList();
    }

    async Task ChangeRegion(int serverId)
    {
        Regions.ChooseRegion(serverId);
        // Comes before the wait below, so the button doesn't show the old region while the server
        // is being chosen.
        OnLocalize();
        string country = Regions.CurrentGameCountryISOCode;
        if (GameSettingsManager.ConfigDetails.ShouldLogServerSelection)
            QZGameAnalyticsDataHandler.LogUIInteractionEvent(country + "_Select", "Home_Screen", "Server", "Home_Screen_UI");
        // Despite its name, ShouldSwitchServer also chooses the server.
        if (await Regions.ShouldSwitchServer(country, eventId: "", (int)TeamMatch.Mode)) GameManager.GetInstance().SFS.SwitchServerRegion();
        // The component may have been destroyed during the wait.
        if (this.IsAlive()) CloseUI();
    }

    /// <summary>
    /// Order is stable, so regions that compare as equal keep their relative order between
    /// refreshes.
    /// </summary>
    void SortServers() => mAvaiableServers = [.. mAvaiableServers.Order(gameRegionConfigComparer)];

    /// <summary>Name of a region, with its ping if that is known.</summary>
    static string LabelOf(GameRegionConfig region)
    {
        // A ping of 0 or less counts as unknown and is left out. With a ping of 42, a region named
        // "Europe (EU)" becomes "Europe (EU) : 42ms".
        string name = GetGameRegionName(region);
        int ping = Regions.GetPingRate(region.DisplayNameAbbr);
        return ping > 0 ? $"{name} : {ping}ms" : name;
    }
}
