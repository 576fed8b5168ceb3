using Api;

namespace Client;

/// <summary>What was ordered and not answered: asked for again, it bears the same number, and the server carries it out only once.</summary>
public sealed class UnansweredOrders
{
    readonly Dictionary<string, string> mNumbers = [];

    /// <summary>False when the line or the session broke: then only the server knows whether it has carried the order out.</summary>
    public static bool IsAnswer(ErrorCode code) => code is not (ErrorCode.UnknownError or ErrorCode.PlayerValidatesessionInvalidToken);

    public static string NewNumber() => Guid.NewGuid().ToString("N");

    public bool Has(string wish) => mNumbers.ContainsKey(wish);

    public string NumberFor(string wish) => mNumbers.TryGetValue(wish, out var number) ? number : mNumbers[wish] = NewNumber();

    public void OnAnswered(string wish, ErrorCode code)
    {
        if (IsAnswer(code)) mNumbers.Remove(wish);
    }
}
