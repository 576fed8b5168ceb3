using Api;

namespace Client;

/// <summary>Fetches prize wheels.</summary>
public sealed class SpinnerManager
{
    /// <summary>The callback gets none when the backend did not answer.</summary>
    public void GetSpinner(SpinnerType spinnerType, Action<ISpinner?>? callback) =>
        VLSDKManager.Instance.GetSpinnerRewards(spinnerType, SpinnerSubType.Getresult, response =>
            callback?.Invoke(response is { IsSuccess: true, Response: { } wheel } ? new Spinner(spinnerType, new SpinnerStatus(wheel.spinInfo)) : null));

    sealed record Spinner(SpinnerType SpinnerType, SpinnerStatus CurrentSpinStatus) : ISpinner;
}
