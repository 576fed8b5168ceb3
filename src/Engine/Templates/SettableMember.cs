/*
 * Hides whether a member is a field or a property, so that template code reads and writes both
 * alike. The constructor gathers type, marks and nullability by reflection, and SettableMembers
 * caches the instances per class.
 */
using System.Reflection;

namespace Engine;

/// <summary>A field or property that a template may set.</summary>
sealed class SettableMember
{
    /// <summary>
    /// One of these two is set and the other is null; Get and Set choose by mField.
    /// </summary>
    readonly FieldInfo? mField;
    readonly PropertyInfo? mProperty;

    internal readonly string Name;
    internal readonly Type Type;

    /// <summary>For a text that names content, the attribute that tells which kind of content.</summary>
    internal readonly ContentNameAttribute? Names;

    internal readonly bool IsNullable;
    internal readonly bool IsMarked;

    internal SettableMember(MemberInfo member)
    {
        mField = member as FieldInfo;
        mProperty = member as PropertyInfo;
        Name = member.Name;
        Type = mField?.FieldType ?? mProperty!.PropertyType;
        IsMarked = member.IsDefined(typeof(FieldAttribute), inherit: true);
        Names = member.GetCustomAttribute<ContentNameAttribute>();
        var context = new NullabilityInfoContext();
        var nullability = mField is not null ? context.Create(mField) : context.Create(mProperty!);
        // An unknown state, as in code without nullable annotations, counts as nullable, so
        // RequiredFields doesn't demand such a member.
        IsNullable = nullability.ReadState != NullabilityState.NotNull;
    }

    internal object? Get(object target) => mField is not null ? mField.GetValue(target) : mProperty!.GetValue(target);

    internal void Set(object target, object? value)
    {
        // DoNotWrapExceptions lets an exception from a setter arrive as itself, not inside a
        // TargetInvocationException.
        if (mField is not null) mField.SetValue(target, value);
        else mProperty!.SetValue(target, value, BindingFlags.DoNotWrapExceptions, binder: null, index: null, culture: null);
    }
}
