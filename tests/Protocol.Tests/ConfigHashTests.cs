/*
 * Fixes the exact text that a config is brought into before hashing, and the SHA1 of that text,
 * since any other spacing, order or number format would change the hash.
 */
using System.Text.Json;
using Protocol;

namespace Protocol.Tests;

public class ConfigHashTests
{
    /// <summary>
    /// Inner keys are sorted without regard to case: "a" comes before "Key", which an ordinal order
    /// would reverse.
    /// </summary>
    [Theory]
    [InlineData("""{ "B": {"b": 1, "A": [{"d": 2, "C": 3}]}, "a": true }""", """{"B":{"A":[{"C":3,"d":2}],"b":1},"a":true}""")]
    [InlineData("""{"x":{"Key":1,"key":2,"a":null}}""", """{"x":{"a":null,"Key":1,"key":2}}""")]
    [InlineData("""{"n":[2.5,2.0,1e2,-7,1e15,0.00001,0.1,1e14,123456789012345678901]}""",
        """{"n":[2.5,2.0,100.0,-7,1E+15,1E-05,0.1,100000000000000.0,123456789012345678901]}""")]
    [InlineData("""{"t":"a\/b\u00e9\u0001\u2028\"\n"}""", """{"t":"a/bé\u0001\u2028\"\n"}""")]
    public void The_config_hash_is_calculated_from_an_exactly_defined_text(string file, string expected)
    {
        using var document = JsonDocument.Parse(file);
        Assert.Equal(expected, ConfigHash.Normalise(document.RootElement));
        Assert.Equal(ConfigHash.Sha1(expected), ConfigHash.Of(file));
    }

    [Fact]
    public void The_config_hash_is_SHA1_with_question_marks_for_non_ASCII_characters()
    {
        Assert.Equal("a9993e364706816aba3e25717850c26c9cd0d89d", ConfigHash.Sha1("abc"));
        // The emoji takes two chars in a string but gives only one question mark.
        Assert.Equal(ConfigHash.Sha1("caf? ?"), ConfigHash.Sha1("café 😀"));
        // Only the members of inner objects are sorted.
        Assert.NotEqual(ConfigHash.Of("""{"a":1,"b":2}"""), ConfigHash.Of("""{"b":2,"a":1}"""));
        // A list and broken JSON both give null, not an exception.
        Assert.Null(ConfigHash.Of("[1]"));
        Assert.Null(ConfigHash.Of("{"));
    }
}
