using Api;
using QZ.Core;

namespace Client;

/// <summary>Keeps the daily wheel at hand until it has new spins. Asks once at a time, and after a failure not before a pause.</summary>
public sealed class DailySpinner
{
    const double kPause = 5;

    ISpinner? spinner;
    bool mIsFetching, mIsOutdated;
    double mNextFetch;

    public SpinnerManager spinnerManager { get; } = new();

    /// <summary>Hears of every wheel that arrives.</summary>
    public Action<bool>? action { get; set; }

    /// <summary>None while a new one is on its way.</summary>
    /// <param name="force">It has been turned since.</param>
    public ISpinner? GetSpinner(bool force)
    {
        if (!force && spinner != null && !(spinner.CurrentSpinStatus.GetCurrentSpinInfo()?.ResetIn <= VLSDKManager.ServerTimestamp)) return spinner;
        spinner = null;
        mIsOutdated |= force && mIsFetching;
        if (!mIsFetching && (force || Clock.AppNow >= mNextFetch)) Fetch();
        return spinner;
    }

    void Fetch()
    {
        mIsFetching = true;
        mIsOutdated = false;
        mNextFetch = Clock.AppNow + kPause;
        spinnerManager.GetSpinner(SpinnerType.Dailyspin, fetched =>
        {
            mIsFetching = false;
            if (fetched == null) return;
            if (mIsOutdated)
            {
                Fetch();
                return;
            }
            spinner = fetched;
            action?.Invoke(true);
        });
    }
}
