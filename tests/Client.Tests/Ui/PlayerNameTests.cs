/*
 * Checks which names PlayerUserNameField.Check accepts, where null means no error and the limit is
 * 12 characters.
 */
namespace Client.Tests;

public sealed class PlayerNameTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// The name with a line break guards against a pattern ending in $, which in .NET also matches
    /// before a final line feed. "ThirteenChars" has 13 letters, one above the limit.
    /// </summary>
    [Theory]
    [InlineData("Zuzu_99", null)]
    [InlineData("#1!@", null)]
    [InlineData("", QZUserNameErrorType.eNameEmpty)]
    [InlineData("<b>Zuzu", QZUserNameErrorType.eInvalidCharacters)]
    [InlineData("Zuzu\n", QZUserNameErrorType.eInvalidCharacters)]
    [InlineData("Zuz😀", QZUserNameErrorType.eInvalidCharacters)]
    [InlineData("ThirteenChars", QZUserNameErrorType.eLengthExecced)]
    public void Player_names_are_limited_in_length_and_characters(string name, QZUserNameErrorType? expected) =>
        Assert.Equal(expected, PlayerUserNameField.Check(name, maxLength: 12));

    [Fact]
    public void A_name_of_ten_thousand_letters_is_refused() =>
        Assert.Equal(QZUserNameErrorType.eLengthExecced, PlayerUserNameField.Check(new string('a', 10_000), maxLength: 12));
}
