using Api;

namespace Client;

/// <summary>A prize wheel as the backend described it.</summary>
public interface ISpinner
{
    SpinnerType SpinnerType { get; }
    SpinnerStatus CurrentSpinStatus { get; }
}
