namespace Play;

/// <summary>Cops and robbers.</summary>
public sealed class JailbreakTests
{
    [Fact]
    public Task A_match_pays_and_leads_home() => ClassicMatchTests.PlayForPay("COPS_N_ROBBERS");
}
