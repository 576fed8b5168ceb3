namespace Client;

/// <summary>A view that is loaded when it is first needed, and then kept.</summary>
sealed class FetchedView(string address)
{
    Node? mView;
    Action<Node>? mWaiting;

    /// <summary>
    /// Loads the view if needed, then calls back. Of several calls while it is loading, only the last gets it. If it can't be loaded, none does, and the
    /// next call tries again.
    /// </summary>
    public void Fetch(Node parent, Action<Node> show)
    {
        if (mView.IsAlive())
        {
            show(mView);
            return;
        }
        bool isLoading = mWaiting != null;
        mWaiting = show;
        if (!isLoading) AssetDLCManager.InstantiateObject(address, parent, OnLoaded);
    }

    void OnLoaded(AssetDownloadStatus status, object? loaded)
    {
        var show = mWaiting;
        mWaiting = null;
        if (status == AssetDownloadStatus.FAILED || loaded is not Node view) return;
        view.Index = 0;
        mView = view;
        show?.Invoke(view);
    }
}
