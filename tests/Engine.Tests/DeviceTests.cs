/*
 * Checks that the country comes from the region of the current UI culture, as TW in zh-Hant-TW.
 */
using System.Globalization;

namespace Engine.Tests;

public sealed class DeviceTests
{
    [Theory]
    [InlineData("de-AT", "AT")]
    [InlineData("zh-Hant-TW", "TW")]
    [InlineData("zh-Hans", "")]
    [InlineData("en", "")]
    [InlineData("", "")] // LC_ALL=C
    public void The_country_is_empty_if_the_language_of_the_system_has_none(string language, string country)
    {
        var before = CultureInfo.CurrentUICulture;
        CultureInfo.CurrentUICulture = new(language);
        // Restored even if the assertion fails, so that later code doesn't run in this language.
        try { Assert.Equal(country, Device.Country); }
        finally { CultureInfo.CurrentUICulture = before; }
    }
}
