namespace Client;

/// <summary>Range and step size of a value. If <paramref name="RangeTextValues"/> is given, the value is the index of the text to show.</summary>
/// <param name="ConcatText">Unit to show after the number.</param>
public sealed record QZRangeUpdateBtnDetail(float IncrementStep, float MinValue,
    float MaxValue, Action<float>? OnIncrementBtnClicked, Action<float>? OnDecrementBtnClicked,
    string ConcatText = "", List<string>? RangeTextValues = null);
