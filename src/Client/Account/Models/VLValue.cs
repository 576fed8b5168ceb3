namespace VelMora.Core.Models;

/// <summary>A value of a simple type, as used in statistics and custom information. Only a <see cref="VLProtoValue"/> knows its type.</summary>
public class VLValue
{
    public VLValue()
    {
    }

    public VLValue(object? value) => valueObject = value;

    public virtual object? valueObject { get; set; }
    public virtual bool IsLong => false;
    public virtual bool IsBool => false;
    public virtual bool IsFloat => false;
    public virtual bool IsInt => false;
    public virtual bool IsString => false;
    public virtual VLValueType ValueType { get; set; }

    public virtual void SetValue(object? value) => valueObject = value;
}
