using System.Collections;
using System.Web;

namespace Tarsel.Core;

/// <summary>Takes the links by which the game is opened, and keeps the last one until the game is ready for it.</summary>
public sealed class DeeplinkManager : Component
{
    IDeeplinkHandler? mHandler;
    Func<bool> mIsReady = () => false, mShouldProcess = () => false;
    Routine? mWaiting;
    string mScene = "";
    bool mSceneWasLoaded;

    public void Init(IDeeplinkHandler handler, string sceneName, Func<bool> isReady, Func<bool> shouldProcess)
    {
        (mHandler, mScene, mIsReady, mShouldProcess) = (handler, sceneName, isReady, shouldProcess);
        OnSceneLoaded(Scenes.Active);
        Scenes.Loaded += OnSceneLoaded;
        App.Linked += OnLinked;
    }

    /// <summary>A link from inside the game is followed at once.</summary>
    public static void ProcessDeeplinkData(VLDeeplinkData data) => Scenes.Find<DeeplinkManager>()?.mHandler?.ProcessDeeplink(data);

    protected override void OnDestroyed()
    {
        Scenes.Loaded -= OnSceneLoaded;
        App.Linked -= OnLinked;
    }

    void OnSceneLoaded(string scene) => mSceneWasLoaded |= scene == mScene;

    void OnLinked(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var link)) return;
        var query = HttpUtility.ParseQueryString(link.Query);
        Stop(mWaiting);
        mWaiting = Run(Process(VLDeeplinkData.FromStringDictionary(query.AllKeys.OfType<string>().ToDictionary(key => key, key => query[key] ?? ""))));
    }

    IEnumerator Process(VLDeeplinkData record)
    {
        yield return Wait.Until(() => mSceneWasLoaded && mIsReady());
        if (mShouldProcess()) mHandler?.ProcessDeeplink(record);
    }
}
