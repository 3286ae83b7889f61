using System.Reflection;
using System.Runtime.CompilerServices;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Looks into every static field of the program, and into all that it leads to.</summary>
public sealed class StaticsTests : ForestGame
{
    const BindingFlags Declared = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Assembly[] program = [.. WithReferences(typeof(GameScenes).Assembly).Distinct()];

    /// <summary>Classes whose one instance is a table, the same for every game.</summary>
    static readonly Type[] tables = [typeof(NbrRecoLetterBk), typeof(NbrMorphLetterBk)];

    [Fact]
    public void No_static_keeps_anything_of_a_game_that_has_ended()
    {
        Counter.AddNbUnknown(12, 0);
        Game.Run(1);
        Game.Tap(Counter.Owner);
        new Pupil(Game).Solve();
        new Pupil(Game).WaitUntilClosed();
        foreach (var stage in ScTreasure.Inst!.m_StageChoiceMap.Keys.ToList())
        {
            ScTreasure.Inst.SetCurrentStage(stage);
            Game.Run(0.5);
        }
        Game.ExpectFault(""); // some scenes are not made to be entered like this
        foreach (var scene in Game.World.Scenes.Defined.ToList())
        {
            var load = Game.World.Scenes.Load(scene);
            Game.RunUntil(() => load.IsCompleted);
            Game.Run(0.2);
        }
        Game.Load(SceneNames.Treasure);
        Run.WaitForGame();

        Game.World.Dispose();

        var holders = program.SelectMany(static assembly => assembly.GetTypes())
            .Where(static type => !type.ContainsGenericParameters)
            .SelectMany(static type => type.GetFields(Declared | BindingFlags.Static))
            .Where(static field => !field.IsLiteral && MayLeadOn(field.FieldType) && Outlives(field));
        var names = holders.Select(static field => $"{field.DeclaringType!.Name}.{field.Name}").ToList();
        Assert.True(names.Count == 0, $"These outlive their game: {string.Join(", ", names)}");
    }

    static IEnumerable<Assembly> WithReferences(Assembly assembly) => assembly.GetReferencedAssemblies()
        .Select(Assembly.Load)
        .Where(static other => other == typeof(World).Assembly || other.GetReferencedAssemblies().Any(static name => name.Name == typeof(World).Assembly.GetName().Name))
        .SelectMany(WithReferences)
        .Append(assembly);

    /// <summary>The one instance of a class must be gone whatever it holds; any other static must not lead into the game.</summary>
    static bool Outlives(FieldInfo field) => field.GetValue(null) is { } value
        && (!field.IsInitOnly && field.FieldType == field.DeclaringType && !tables.Contains(field.FieldType)
                && !field.DeclaringType.IsDefined(typeof(CompilerGeneratedAttribute))
            || LeadsIntoGame(value, new(ReferenceEqualityComparer.Instance)));

    static bool LeadsIntoGame(object? value, HashSet<object> seen)
    {
        if (value is SceneObject or Component or Scene or World)
            return true;
        if (value is null or MemberInfo or Assembly or Thread or HttpClient || !MayLeadOn(value.GetType()) || !seen.Add(value))
            return false;
        if (value is Delegate call)
            return call.GetInvocationList().Any(one => LeadsIntoGame(one.Target, seen));
        if (value is Array array)
            return MayLeadOn(array.GetType().GetElementType()!) && array.Cast<object>().Any(item => LeadsIntoGame(item, seen));
        for (var type = value.GetType(); type != null; type = type.BaseType)
            if (type.GetFields(Declared | BindingFlags.Instance).Any(field => MayLeadOn(field.FieldType) && LeadsIntoGame(field.GetValue(value), seen)))
                return true;
        return false;
    }

    static bool MayLeadOn(Type type) => !(type.IsPrimitive || type.IsEnum || type.IsPointer || type.IsFunctionPointer || type == typeof(string));
}
