namespace Client;

/// <summary>Range and step size of a value. With <paramref name="RangeTextValues"/> the value is an index into these terms.</summary>
public sealed record QZRangeUpdateBtnDetail(float IncrementStep, float MinValue,
    float MaxValue, Action<float>? OnIncrementBtnClicked, Action<float>? OnDecrementBtnClicked,
    string ConcatText = "", List<string>? RangeTextValues = null);
