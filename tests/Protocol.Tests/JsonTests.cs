/*
 * Checks that Json writes values in such a way that reading them restores their .NET types, and
 * that anything but a JSON object is read as null.
 */
using Protocol;

namespace Protocol.Tests;

public class JsonTests
{
    [Fact]
    public void JSON_values_keep_their_types_when_written_and_read()
    {
        var document = new Dictionary<string, object?>
        {
            ["whole"] = 3L,
            ["half"] = 0.5,
            ["two"] = 2.0,
            ["text"] = "2020-01-01T00:00:00Z",
            ["on"] = true,
            ["none"] = null,
            ["list"] = new List<object?> { 1L, "a" },
            ["inner"] = new Dictionary<string, object?> { ["x"] = -1L },
        };
        var text = Json.Write(document);
        Assert.Equal("""{"whole":3,"half":0.5,"two":2.0,"text":"2020-01-01T00:00:00Z","on":true,"none":null,"list":[1,"a"],"inner":{"x":-1}}""", text);
        var read = Json.ReadObject(text)!;
        Assert.Equal(text, Json.Write(read));
        // The decimal point decides the type: 3 becomes a long and 2.0 a double. The text that
        // looks like a date must stay a string.
        Assert.IsType<long>(read["whole"]);
        Assert.IsType<double>(read["two"]);
        Assert.IsType<string>(read["text"]);
    }

    /// <summary>
    /// A float is shortened as a float. Widened to a double first, 0.1f would become
    /// 0.10000000149011612.
    /// </summary>
    [Theory]
    [InlineData(0.1f, "0.1")]
    [InlineData(3f, "3.0")]
    [InlineData(16777217.0, "16777217.0")] // would be 16777216 as a float
    public void Fractional_numbers_are_written_short_and_with_a_decimal_point(object number, string text) => Assert.Equal(text, Json.Write(number));

    /// <summary>
    /// "[1]" is valid JSON, but its root is a list.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"a\":")]
    [InlineData("[1]")]
    [InlineData(null)]
    public void Broken_JSON_is_not_read_as_an_object(string? text) => Assert.Null(Json.ReadObject(text));
}
