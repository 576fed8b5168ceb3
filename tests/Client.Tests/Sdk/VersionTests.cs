/*
 * Checks that versions are ordered part by part as numbers, with a missing part counting as zero,
 * against both a version and plain text.
 */
namespace Client.Tests;

public sealed class VersionTests
{
    [Theory]
    [InlineData("1.0.62", "1.0.7", 1)]
    [InlineData("1.2", "1.2.0", 0)]
    [InlineData("2.0.0", "10.0.0", -1)]
    [InlineData("1.10.0", "1.9.5", 1)]
    public void Versions_are_compared_by_their_numbers(string one, string other, int expected)
    {
        Assert.Equal(expected, new VLVersion(one).CompareTo(new VLVersion(other)));
        Assert.Equal(expected, new VLVersion(one).CompareTo(other));
    }
}
