using Api;

namespace Client;

/// <summary>Numbers of orders that got no response. A repeated order has the same number, so that the server executes it only once.</summary>
public sealed class UnansweredOrders
{
    readonly Dictionary<string, string> mNumbers = [];

    /// <summary>Whether the server has answered. If the connection or session broke, only the server knows if the order was executed.</summary>
    public static bool IsAnswer(ErrorCode code) => code is not (ErrorCode.UnknownError or ErrorCode.PlayerValidatesessionInvalidToken);

    public static string NewNumber() => Guid.NewGuid().ToString("N");

    /// <param name="wish">Key of the order, also in the next two methods.</param>
    public bool Has(string wish) => mNumbers.ContainsKey(wish);

    public string NumberFor(string wish) => mNumbers.TryGetValue(wish, out var number) ? number : mNumbers[wish] = NewNumber();

    public void OnAnswered(string wish, ErrorCode code)
    {
        if (IsAnswer(code)) mNumbers.Remove(wish);
    }
}
