/*
 * Plays the user backend over HTTP, from dictionaries in memory that Reset refills. A filter in
 * front of the "/api/v2" routes turns the caller's OAuth token into a Person and leaves it in the
 * request's features. The handlers read it back through Me, and those for a single student or
 * class go through WithStudent or WithGroup, which choose between 404, 403 and an answer. Records
 * are immutable, so a change replaces the entry in its dictionary. Profile tokens are a separate
 * credential: the filter does not accept them, but TestService.CallerOf looks them up here.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Quillfen.Tallyvale.Tests.Service;

public enum Role { Student, Teacher, Parent }

public sealed record Person(string Id, Role Role, string Name)
{
    public string? Email => Role == Role.Student ? null : $"{Id}@school.example";
}

/// <summary>A class. Its members are its students and the grown-ups who look after it.</summary>
public sealed record Group(string Id, string Name, string Code, ImmutableList<string> Members);

/// <summary>The user backend: a few made-up people and their classes.</summary>
public sealed class School : Routes
{
    const string NewClassPage = """<!doctype html><title>Classes</title><form><input name="teacher" value="new-teacher"> <button>Create a class</button></form>""";

    /// <summary>
    /// From token to student id. Entries carry no time: a token works until ExpireProfileTokens
    /// empties the whole table.
    /// </summary>
    readonly ConcurrentDictionary<string, string> profileTokens = new();

    public ConcurrentDictionary<string, Person> People { get; } = new();
    public ConcurrentDictionary<string, Group> Groups { get; } = new();

    public override IEnumerable<(string, string)> Addresses => [("user backend", Service.Address)];

    /// <summary>
    /// Only "teacher" shares a class with Mia and Noah at first. Zoë, "new-teacher" and both
    /// parents belong to none, so tests can begin with people who have yet to join.
    /// </summary>
    public override void Reset()
    {
        People.Clear();
        Groups.Clear();
        ExpireProfileTokens();
        Person[] people =
        [
            new("mia", Role.Student, "Mia"), new("noah", Role.Student, "Noah"), new("zoe", Role.Student, "Zoë"),
            new("teacher", Role.Teacher, "Tilda Fern"), new("new-teacher", Role.Teacher, "Otto Reed"),
            new("parent", Role.Parent, "Pia Moss"), new("other-parent", Role.Parent, "Paul Birch"),
        ];
        foreach (var person in people)
            People[person.Id] = person;
        Groups["bees"] = new("bees", "The Bees", "BEES4", ["teacher", "mia", "noah"]);
        Groups["owls"] = new("owls", "The Owls", "OWLS7", ["teacher"]);
    }

    /// <summary>What a teacher does on the class page.</summary>
    public Group FoundClass(string teacher) => Groups["foxes"] = new("foxes", "The Foxes", "FOXY3", [teacher]);

    /// <summary>A token that opens one child's files, as its route hands it out.</summary>
    public string ProfileTokenFor(string profileId)
    {
        var token = RandomNumberGenerator.GetHexString(40);
        profileTokens[token] = profileId;
        // Recorded so that TestService.SecretsIn can find the token if it turns up in a log or
        // file.
        Service.Secrets.Add(token);
        return token;
    }

    public void ExpireProfileTokens() => profileTokens.Clear();

    /// <summary>
    /// The pattern wants exactly two parts. A missing header splits into one, so it gives null, as
    /// does an unknown token, and CallerOf then tries OAuth.
    /// </summary>
    public string? OwnerOfProfileToken(HttpContext http) =>
        http.Request.Headers.Authorization.ToString().Split(' ') is ["Bearer" or "bearer", var token] ? profileTokens.GetValueOrDefault(token) : null;

    public override void Map(WebApplication app)
    {
        app.MapMethods("/ping", ["GET", "HEAD"], static () => Results.NoContent());
        // The form has no action, so its button returns to this address with ?teacher=new-teacher
        // and takes the second branch. Each such call overwrites "foxes" with a class of that
        // teacher alone.
        app.MapGet("/classes", (string? teacher) => teacher == null ? Results.Text(NewClassPage, "text/html") : Results.Text($"Its code is {FoundClass(teacher).Code}."));

        var api = app.MapGroup("/api/v2").AddEndpointFilter(async (call, next) =>
        {
            // A valid token is not enough: its user must still be among People, or the answer is
            // 401.
            if (await OAuthServer.UserOf(call.HttpContext) is not { } id || !People.TryGetValue(id, out var user))
                return Results.Unauthorized();
            // Must happen before next, because Me relies on finding the person here.
            call.HttpContext.Features.Set(user);
            return await next(call);
        });

        api.MapGet("users/me", (HttpRequest request) => Me(request) is { Role: not Role.Student } me ? Results.Json(AsUser(me)) : Forbidden);
        api.MapGet("profiles/me", (HttpRequest request) => Me(request) is { Role: Role.Student } me ? Results.Json(AsProfile(me)) : Forbidden);
        api.MapGet("profiles/{id}", (HttpRequest request, string id) => WithStudent(request, id, static student => Results.Json(AsProfile(student))));
        api.MapGet("profiles/{id}/token", (HttpRequest request, string id) => WithStudent(request, id, _ => Results.Text(ProfileTokenFor(id))));
        // The assignment yields the renamed record, so the answer shows the trimmed name that was
        // stored.
        api.MapPut("profiles/{id}", (HttpRequest request, string id, JsonObject body) =>
            WithStudent(request, id, student => Results.Json(AsProfile(People[id] = student with { Name = ((string)body["identifier"]!).Trim() }))));

        api.MapGet("groups", (HttpRequest request) => GroupsOf(Me(request)).Select(AsGroup));
        api.MapGet("groups/{id}", (HttpRequest request, string id) => WithGroup(request, id, group => Results.Json(AsGroup(group))));
        // Knowing the code is what admits the caller, so membership is not checked here. A body
        // without a code matches no class and gives 404.
        api.MapPost("groups/join", (HttpRequest request, JsonObject body) =>
            Groups.Values.FirstOrDefault(group => group.Code == (string?)body["group_code"]) is { } group ? Join(group, Me(request).Id) : Results.NotFound());
        // Here the caller must already be a member, and adds somebody else. The id of a grown-up
        // gives 404, like an unknown one.
        api.MapPost("groups/{id}/profiles", (HttpRequest request, string id, JsonObject body) =>
            WithGroup(request, id, group => Student((string?)body["profile_id"] ?? "") is { } student ? Join(group, student.Id) : Results.NotFound()));
    }

    static IResult Forbidden => Results.StatusCode(StatusCodes.Status403Forbidden);

    /// <summary>
    /// Valid only behind the filter of "/api/v2", which sets the person. Elsewhere this would be
    /// null.
    /// </summary>
    static Person Me(HttpRequest request) => request.HttpContext.Features.Get<Person>()!;

    static object AsProfile(Person student) => new { id = student.Id, identifier = student.Name };

    /// <summary>
    /// First and last word of the name: "Tilda Fern" gives Tilda and Fern, while a single word
    /// would serve as both.
    /// </summary>
    static object AsUser(Person user) => new { id = user.Id, first_name = user.Name.Split(' ')[0], last_name = user.Name.Split(' ')[^1], email = user.Email };

    /// <summary>
    /// Student gives null for grown-ups and unknown ids, and OfType drops the nulls, so only
    /// students are listed as profiles.
    /// </summary>
    object AsGroup(Group group) => new { id = group.Id, name = group.Name, code = group.Code, profiles = group.Members.Select(Student).OfType<Person>().Select(AsProfile) };

    Person? Student(string id) => People.GetValueOrDefault(id) is { Role: Role.Student } student ? student : null;

    IEnumerable<Group> GroupsOf(Person person) => Groups.Values.Where(group => group.Members.Contains(person.Id)).OrderBy(static group => group.Id);

    /// <summary>A student is open to itself and to the grown-ups of its classes.</summary>
    IResult WithStudent(HttpRequest request, string id, Func<Person, IResult> answer)
    {
        // Existence comes before rights: an unknown id or a grown-up's is 404 for every caller,
        // and 403 means that the student exists.
        if (Student(id) is not { } student)
            return Results.NotFound();
        var me = Me(request);
        // A student passes only for its own id, even among classmates: Noah gets 403 for Mia. The
        // teacher reaches Mia through "bees", but gets 403 for Zoë, with whom no class is shared.
        return me.Id == id || me.Role != Role.Student && GroupsOf(me).Any(group => group.Members.Contains(id)) ? answer(student) : Forbidden;
    }

    IResult WithGroup(HttpRequest request, string id, Func<Group, IResult> answer) =>
        !Groups.TryGetValue(id, out var group) ? Results.NotFound() : group.Members.Contains(Me(request).Id) ? answer(group) : Forbidden;

    /// <summary>
    /// Joining twice changes nothing: a member gets the class as it stands, so Members gains no
    /// duplicate. Otherwise the assignment stores the longer list and passes it on to AsGroup.
    /// </summary>
    IResult Join(Group group, string id) =>
        Results.Json(AsGroup(group.Members.Contains(id) ? group : Groups[group.Id] = group with { Members = group.Members.Add(id) }));
}
