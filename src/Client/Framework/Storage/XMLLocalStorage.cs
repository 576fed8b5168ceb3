using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Tarsel.LocalStore.Providers;

/// <summary>Keeps the local store in an XML file, which contains the type of each value.</summary>
public sealed class XMLLocalStorage : JSONLocalStorage
{
    const string kStore = "XmlStore", kItems = "Items", kItem = "XmlItem", kKey = "Key", kValue = "ValueStr", kType = "Type";

    public override string FILE_PATH => Path.Combine(Files.Data, "LocalStorage.xml");

    protected override string Serialize(Dictionary<string, object?> data)
    {
        var items = data.Select(pair => new XElement(kItem,
            new XElement(kKey, pair.Key),
            new XElement(kValue, Convert.ToString(pair.Value, CultureInfo.InvariantCulture)),
            new XElement(kType, TypeOf(pair.Value))));
        var store = new XElement(kStore, new XElement(kItems, items));
        return store.ToString(SaveOptions.DisableFormatting);
    }

    protected override Dictionary<string, object?>? Deserialize(string? text)
    {
        if (text is null) return null;
        if (text.Length == 0) return [];
        try
        {
            var data = new Dictionary<string, object?>();
            foreach (var item in XElement.Parse(text, LoadOptions.PreserveWhitespace).Descendants(kItem))
                data.TryAdd(item.Element(kKey)?.Value ?? "", Read(item.Element(kValue)?.Value ?? "", item.Element(kType)?.Value));
            return data;
        }
        catch (XmlException)
        {
            return null;
        }
    }

    static string TypeOf(object? value) => value switch
    {
        int => TYPE_INT,
        long => TYPE_LONG,
        float => TYPE_FLOAT,
        double => TYPE_DOUBLE,
        _ => TYPE_STRING,
    };

    /// <summary>
    /// Converts a number to a long or double, which the store's getters convert to the type that is asked for. A number that is invalid, perhaps after a change
    /// by hand, stays a text.
    /// </summary>
    static object Read(string text, string? type) => type switch
    {
        TYPE_INT or TYPE_LONG when long.TryParse(text, CultureInfo.InvariantCulture, out long whole) => whole,
        TYPE_FLOAT or TYPE_DOUBLE when double.TryParse(text, CultureInfo.InvariantCulture, out double fraction) => fraction,
        _ => text,
    };
}
