namespace Client;

/// <summary>A view that is made when it is first wanted, and kept.</summary>
sealed class FetchedView(string address)
{
    Node? mView;
    Action<Node>? mWaiting;

    /// <summary>Of those who ask while it is on its way the last is served. If it can't be had nobody is, and the next one tries again.</summary>
    public void Fetch(Node parent, Action<Node> show)
    {
        if (mView.IsAlive())
        {
            show(mView);
            return;
        }
        bool isOnItsWay = mWaiting != null;
        mWaiting = show;
        if (!isOnItsWay) AssetDLCManager.InstantiateObject(address, parent, OnMade);
    }

    void OnMade(AssetDownloadStatus status, object? made)
    {
        var show = mWaiting;
        mWaiting = null;
        if (status == AssetDownloadStatus.FAILED || made is not Node view) return;
        view.Index = 0;
        mView = view;
        show?.Invoke(view);
    }
}
