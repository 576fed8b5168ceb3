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
        if (spinner != null && !force && !hasNewSpins) return spinner;
        spinner = null;
        if (mIsFetching) mMustFetchAgain |= force;
        else if (force || Clock.AppNow >= mNextFetch) Fetch();
        // Still null, unless the response came at once.
        return spinner;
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
