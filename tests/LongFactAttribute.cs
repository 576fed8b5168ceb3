namespace Xunit;

/// <summary>A test that takes minutes or wants a quiet machine: only <c>./test --long</c> runs it, else it counts as skipped.</summary>
public sealed class LongFactAttribute : FactAttribute
{
    public LongFactAttribute()
    {
        if (Environment.GetEnvironmentVariable("QUORRELS_LONG") != "1") Skip = "Runs with ./test --long";
    }
}
