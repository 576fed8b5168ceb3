namespace Xunit;

/// <summary>A test that takes minutes or needs a quiet machine. It is skipped unless <c>./test --long</c> runs it.</summary>
public sealed class LongFactAttribute : FactAttribute
{
    public LongFactAttribute()
    {
        if (Environment.GetEnvironmentVariable("QUORRELS_LONG") != "1") Skip = "Runs with ./test --long";
    }
}
