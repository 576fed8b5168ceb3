namespace Play;

/// <summary>Has a class of its own, so that this long match runs in parallel to others.</summary>
public sealed class JailbreakTests
{
    [Fact]
    public Task A_match_pays_and_leads_home() => ClassicMatchTests.PlayForPay("COPS_N_ROBBERS");
}
