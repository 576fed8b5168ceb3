namespace Client;

/// <summary>The steps of a stepper; with <paramref name="RangeTextValues"/> its value is an index into these terms.</summary>
public sealed record QZRangeUpdateBtnDetail(float IncrementStep, float MinValue,
    float MaxValue, Action<float>? OnIncrementBtnClicked, Action<float>? OnDecrementBtnClicked,
    string ConcatText = "", List<string>? RangeTextValues = null);
