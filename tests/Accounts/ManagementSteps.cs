namespace Quillfen.Tallyvale.Tests;

/// <summary>A grown-up in the greenhouse, with mouse and keyboard, in English.</summary>
static class ManagementSteps
{
    public static List<ProfileListItemView> Rows(this Classroom room) => room.Game.World.Scenes.FindAll<ProfileListItemView>();
    public static string Listed(this Classroom room) => string.Join(' ', room.Rows().Select(static row => row.Profile.name));
    public static ProfileListItemView Row(this Classroom room, string name) => room.Rows().Single(row => row.Profile.name == name);

    /// <summary>Clicks, and waits for whatever comes or goes.</summary>
    public static void Press(this Classroom room, string textOrName)
    {
        room.Game.Click(textOrName);
        room.Game.Run(0.7);
    }

    public static void Press(this Classroom room, Key key)
    {
        room.Game.Strike(key);
        room.Game.Run(0.7);
    }

    public static void Act(this Classroom room, string name, string action)
    {
        room.Game.Click(room.Row(name).GetAction(action)!.Owner.Get<Button>()!);
        room.Game.Run(0.5);
    }

    /// <summary>Types without a click: an editor opens with the caret in its field.</summary>
    public static void Create(this Classroom room, string name, string? avatar = null)
    {
        room.Press("New profile");
        room.Game.Type(name);
        var editor = room.Game.World.Scenes.FindAll<ProfileEditorView>().Single(static panel => panel.Visible);
        for (var turns = 0; avatar != null && editor.Profile.avatar!.Name != avatar; turns++)
        {
            Assert.True(turns < 16, $"There is no {avatar}.");
            room.Game.Click("Next");
        }
        room.Press(Key.Enter);
    }

    public static void Rename(this Classroom room, string name, string newName)
    {
        room.Act(name, "edit");
        room.Game.TypeInto(room.Game.World.Scenes.FindAll<ProfileEditorView>().Single(static panel => panel.Visible).profileName, newName);
        room.Press("Done");
        room.Game.Run(0.5);
    }

    public static void Delete(this Classroom room, string name)
    {
        room.Act(name, "delete");
        room.Press("Yes");
        room.Game.Run(1.5);
    }
}
