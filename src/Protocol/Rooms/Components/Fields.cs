/*
 * Lets a record list its fields once for both directions. Each method takes a key and a reference
 * to a field: when writing, it puts the field's value into the object, and otherwise it overwrites
 * the field with what the object holds. The direction is fixed when the struct is created.
 */
using System.Runtime.CompilerServices;

namespace Protocol.Rooms;

/// <summary>Writes the fields of a record to a key-value object, or reads them from it.</summary>
public readonly struct Fields(KeyValues sfsObj, bool isWriting)
{
    public bool IsWriting => isWriting;
    public KeyValues Object => sfsObj;

    public void Text(string key, ref string field)
    {
        // A null text is read as an empty one, so unlike the WithSFS methods, which test for the
        // key, a missing key clears the field.
        if (isWriting) sfsObj.PutUtf(key, field);
        else field = sfsObj.GetText(key) ?? "";
    }

    public void Int(string key, ref int field)
    {
        if (isWriting) sfsObj.PutInt(key, field);
        else field = sfsObj.GetInt(key);
    }

    public void Short(string key, ref short field)
    {
        if (isWriting) sfsObj.PutShort(key, field);
        else field = sfsObj.GetShort(key);
    }

    public void Long(string key, ref long field)
    {
        if (isWriting) sfsObj.PutLong(key, field);
        else field = sfsObj.GetLong(key);
    }

    public void Bool(string key, ref bool field)
    {
        if (isWriting) sfsObj.PutBool(key, field);
        else field = sfsObj.GetBool(key);
    }

    public void Float(string key, ref float field)
    {
        if (isWriting) sfsObj.PutFloat(key, field);
        else field = sfsObj.GetFloat(key);
    }

    public void Double(string key, ref double field)
    {
        if (isWriting) sfsObj.PutDouble(key, field);
        else field = sfsObj.GetDouble(key);
    }

    public void Texts(string key, ref List<string> field)
    {
        // Reading assigns a new list, so a reference to the old one doesn't see the change.
        if (isWriting) sfsObj.PutTexts(key, field.ToArray());
        else field = [.. sfsObj.GetTexts(key) ?? []];
    }

    public void Ints(string key, ref List<int> field)
    {
        if (isWriting) sfsObj.PutInts(key, field.ToArray());
        else field = [.. sfsObj.GetInts(key) ?? []];
    }

    /// <summary>Writes or reads an enumeration of one or four bytes as an int.</summary>
    public void Enum<T>(string key, ref T field) where T : struct, Enum
    {
        // Enumerations of other sizes, such as short or long, compile but fail here, because
        // BitCast throws when the sizes differ.
        if (isWriting) sfsObj.PutInt(key, ToInt(field));
        else field = FromInt<T>(sfsObj.GetInt(key));
    }

    // C# has no cast between a number and an enumeration that is a type parameter.
    static int ToInt<T>(T value) where T : struct, Enum =>
        Unsafe.SizeOf<T>() == 1 ? Unsafe.BitCast<T, byte>(value) : Unsafe.BitCast<T, int>(value);

    /// <summary>
    /// For a one-byte enumeration only the low eight bits count: 258 becomes 2.
    /// </summary>
    static T FromInt<T>(int value) where T : struct, Enum =>
        Unsafe.SizeOf<T>() == 1 ? Unsafe.BitCast<byte, T>((byte)value) : Unsafe.BitCast<int, T>(value);
}
