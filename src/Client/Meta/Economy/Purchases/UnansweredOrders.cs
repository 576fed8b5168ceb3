using Api;

namespace Client;

/// <summary>Numbers of orders that got no response. A repeated order has the same number, so that the server executes it only once.</summary>
public sealed class UnansweredOrders
{
    readonly Dictionary<string, string> mNumbers = [];

    /// <summary>Whether the server has answered. If the connection or session broke, only the server knows if the order was executed.</summary>
    public static bool IsAnswer(ErrorCode code) => code is not (ErrorCode.UnknownError or ErrorCode.PlayerValidatesessionInvalidToken);

    public static string NewNumber() => Guid.NewGuid().ToString("N");

    /// <param name="key">What was ordered, and for which currency.</param>
    public bool Has(string key) => mNumbers.ContainsKey(key);

    /// <summary>The number of the unanswered order with this key, or a new one.</summary>
    public string NumberFor(string key)
    {
        if (!mNumbers.TryGetValue(key, out string? number))
        {
            number = NewNumber();
            mNumbers[key] = number;
        }
        return number;
    }

    /// <summary>Forgets the order if the server has answered. Otherwise the order keeps its number for the next attempt.</summary>
    public void ForgetIfAnswered(string key, ErrorCode code)
    {
        if (IsAnswer(code)) mNumbers.Remove(key);
    }
}
