using Api;
using QZ.Core;

namespace Client;

/// <summary>Fetches the daily wheel, and caches it until it has new spins.</summary>
public sealed class DailySpinner
{
    const double kRetryDelay = 5;

    ISpinner? spinner;
    bool mIsFetching, mMustFetchAgain;
    double mNextFetch;

    public SpinnerManager spinnerManager { get; } = new();

    /// <summary>Called with true when the wheel has been fetched.</summary>
    public Action<bool>? action { get; set; }

    /// <summary>Returns the daily wheel. If it has to be fetched first, returns null, and calls <see cref="action"/> when it is there.</summary>
    /// <param name="force">True to fetch the wheel again, for example after a spin.</param>
    public ISpinner? GetSpinner(bool force)
    {
        // Despite its name, ResetIn is a point in time.
        bool hasNewSpins = spinner?.CurrentSpinStatus.GetCurrentSpinInfo()?.ResetIn <= VLSDKManager.ServerTimestamp;
        if (force || hasNewSpins) spinner = null;
        if (spinner == null) RequestFetch(force);
        // If the response came at once, the wheel is there already.
        return spinner;
    }

    /// <summary>Fetches the wheel, unless that is being done or has just been tried.</summary>
    /// <param name="force">True to fetch it in any case, if necessary after the present fetch.</param>
    void RequestFetch(bool force)
    {
        if (mIsFetching)
        {
            // The present fetch may have begun before the spin, and then brings the old wheel.
            if (force) mMustFetchAgain = true;
            return;
        }
        if (force || Clock.AppNow >= mNextFetch) Fetch();
    }

    void Fetch()
    {
        mIsFetching = true;
        mMustFetchAgain = false;
        mNextFetch = Clock.AppNow + kRetryDelay;
        spinnerManager.GetSpinner(SpinnerType.Dailyspin, fetched =>
        {
            mIsFetching = false;
            if (fetched == null) return;
            if (mMustFetchAgain)
            {
                Fetch();
                return;
            }
            spinner = fetched;
            action?.Invoke(true);
        });
    }
}
