namespace Client;

/// <summary>A view that is loaded when it is first needed, and then kept.</summary>
sealed class FetchedView(string address)
{
    Node? mView;
    Action<Node>? mWaiting;

    /// <summary>
    /// Passes the view to the callback. If needed, loads it first, and puts it behind the other children of the parent. Of several callbacks that wait for
    /// the same load, only the last one runs. If loading fails, none runs, and the next call tries again.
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
